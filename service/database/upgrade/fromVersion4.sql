-- All sample users had the same public password. 61 of them are authors of the catalog's scores, which anyone could
-- delete together with the account. Now only three of them can sign in, and those whose password has been changed.
UPDATE users SET password = NULL
WHERE id NOT IN (1, 2, 5)
  AND password = 'b72a158cb175700d6a5497b6d736e4ba:cca29f845da7460187122d66f3ad79166263dde8fcaba35db1a451d4a6dce157';

-- Corrects views from clients with a fast clock, which were at the top of the list until their date had passed.
UPDATE scoreViews SET date = unixepoch() WHERE date > unixepoch();

-- Splits a column that contained either the response to a request or the id of what was created.
ALTER TABLE answers RENAME TO mixed;
CREATE TABLE answers ("n" INTEGER PRIMARY KEY AUTOINCREMENT, "id" TEXT NOT NULL UNIQUE, "date" INTEGER NOT NULL, "answer" TEXT, "made" INTEGER) STRICT;
INSERT INTO answers
SELECT n, id, date, iif(answer GLOB '*[^0-9]*', answer, NULL), iif(answer GLOB '*[^0-9]*', NULL, answer) FROM mixed;
DROP TABLE mixed;
CREATE INDEX "answers (date)" ON answers (date);

-- Everybody knew the password of all sample people, of whom 61 have written the catalogue's scores: who deleted such an
-- account took them from everybody. Three are left to try the app out as. Whoever has got another password keeps it.
UPDATE users SET password = NULL
WHERE id NOT IN (1, 2, 5)
  AND password = 'b72a158cb175700d6a5497b6d736e4ba:cca29f845da7460187122d66f3ad79166263dde8fcaba35db1a451d4a6dce157';

-- Views of clocks that ran ahead led the list until then.
UPDATE scoreViews SET date = unixepoch() WHERE date > unixepoch();

-- What a change was answered and the id of what it made stood in one column.
ALTER TABLE answers RENAME TO mixed;
CREATE TABLE answers ("n" INTEGER PRIMARY KEY AUTOINCREMENT, "id" TEXT NOT NULL UNIQUE, "date" INTEGER NOT NULL, "answer" TEXT, "made" INTEGER) STRICT;
INSERT INTO answers
SELECT n, id, date, iif(answer GLOB '*[^0-9]*', answer, NULL), iif(answer GLOB '*[^0-9]*', NULL, answer) FROM mixed;
DROP TABLE mixed;
CREATE INDEX "answers (date)" ON answers (date);

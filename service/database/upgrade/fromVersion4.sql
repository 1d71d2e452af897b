-- Everybody knew the password of all sample people, of whom 61 have written the catalogue's scores: who deleted such an
-- account took them from everybody. Three are left to try the app out as. Whoever has got another password keeps it.
UPDATE users SET password = NULL
WHERE id NOT IN (1, 2, 5)
  AND password = 'b72a158cb175700d6a5497b6d736e4ba:cca29f845da7460187122d66f3ad79166263dde8fcaba35db1a451d4a6dce157';

-- Views of clocks that ran ahead led the list until then.
UPDATE scoreViews SET date = unixepoch() WHERE date > unixepoch();

-- Upgrades version 1 to 2: moves comments and reviews out of the rows of their scores, courses and songbooks.

CREATE TEMP TABLE said AS
SELECT 'comments' AS list, json_set(item.value, '$.score', rows.key ->> '$') AS data
FROM rows, json_each(rows.value, '$.comments') AS item WHERE name = 'scores'
UNION ALL SELECT 'courseComments', json_set(item.value, '$.course', rows.key ->> '$')
FROM rows, json_each(rows.value, '$.comments') AS item WHERE name = 'courses'
UNION ALL SELECT 'reviews', json_set(item.value, '$.songbook', rows.key ->> '$')
FROM rows, json_each(rows.value, '$.reviews') AS item WHERE name = 'songbooks';

-- Comments on different sample scores could have the same id, so derive a new one from the score's id.
UPDATE said SET data = json_set(data, '$.id', (data ->> 'score' - 900) * 100 + data ->> 'id' % 100)
WHERE list = 'comments' AND data ->> 'id' < 900000;

-- Marks all sample comments on changed scores, courses and songbooks as deleted. The statement after this one restores
-- those that still exist. The ids of sample comments end in a number from 1 to 99.
WITH RECURSIVE numbers (n) AS (VALUES (1) UNION ALL SELECT n + 1 FROM numbers WHERE n < 99)
INSERT INTO rows (name, key)
SELECT CASE name WHEN 'scores' THEN 'comments' WHEN 'courses' THEN 'courseComments' ELSE 'reviews' END,
  (key - iif(name = 'scores', 900, 0)) * 100 + n
FROM rows, numbers
WHERE name IN ('scores', 'courses', 'songbooks') AND coalesce(value ->> 'comments', value ->> 'reviews') NOT NULL;
REPLACE INTO rows (name, key, value) SELECT list, data ->> 'id', data FROM said;
DROP TABLE said;

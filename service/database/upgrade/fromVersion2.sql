-- The new tables already contain the sample data. Rows of the old database replace it. Rows that refer to deleted ones
-- are removed after this script. Any other conflict means that the database is damaged, and ends the upgrade.

CREATE TEMP VIEW changed AS SELECT name AS list, key ->> '$' AS entry, value AS data FROM rows WHERE value IS NOT NULL;
CREATE TEMP VIEW deleted AS SELECT name AS list, key ->> '$' AS entry FROM rows WHERE value IS NULL;

-- Maps were stored as {"$map": [[key, value], …]}, and sets as {"$set": [value, …]}.
CREATE TEMP TABLE maps AS
SELECT list, entry, field.key AS field, item.value ->> 0 AS key, item.value ->> 1 AS value
FROM changed, json_each(data) AS field, json_each(field.value, '$."$map"') AS item
WHERE field.type = 'object' AND list IN ('users', 'scores', 'courses', 'songbooks');
CREATE TEMP TABLE members AS
SELECT list, entry, field.key AS field, item.value
FROM changed, json_each(data) AS field, json_each(field.value, '$."$set"') AS item
WHERE field.type = 'object' AND list IN ('users', 'comments', 'reviews');

DELETE FROM users WHERE id IN (SELECT entry FROM deleted WHERE list = 'users');
INSERT INTO users
  (id, trackingId, name, nameKey, email, emailKey, firstName, lastName, password, hasPictures, dateCreated, consent)
SELECT entry, data ->> 'trackingId', data ->> 'name', '', data ->> 'email', '', data ->> 'firstName',
  data ->> 'lastName', data ->> 'password', data ->> 'hasPictures', data ->> 'dateCreated', data ->> 'consent'
FROM changed WHERE list = 'users'
ON CONFLICT (id) DO UPDATE SET trackingId = excluded.trackingId, name = excluded.name, nameKey = '',
  email = excluded.email, emailKey = '', firstName = excluded.firstName, lastName = excluded.lastName,
  password = excluded.password, hasPictures = excluded.hasPictures, dateCreated = excluded.dateCreated,
  consent = excluded.consent;
DELETE FROM providerAccounts WHERE user IN (SELECT entry FROM changed WHERE list = 'users');
INSERT OR IGNORE INTO providerAccounts (provider, id, user)
SELECT item.key, item.value, entry FROM changed, json_each(data, '$.accounts') AS item WHERE list = 'users';

DELETE FROM follows WHERE follower IN (SELECT entry FROM changed WHERE list = 'users');
INSERT INTO follows (follower, followed, date)
SELECT entry, key, value FROM maps WHERE field = 'follows' AND list = 'users';
DELETE FROM hubSubscriptions WHERE user IN (SELECT entry FROM changed WHERE list = 'users');
INSERT INTO hubSubscriptions (user, hub)
SELECT entry, value FROM members WHERE field = 'hubs' AND list = 'users';
DELETE FROM pushTokens WHERE user IN (SELECT entry FROM changed WHERE list = 'users');
INSERT OR IGNORE INTO pushTokens (user, token)
SELECT entry, value FROM members WHERE field = 'pushTokens' AND list = 'users';
DELETE FROM favouriteCourses WHERE user IN (SELECT entry FROM changed WHERE list = 'users');
INSERT INTO favouriteCourses (user, course)
SELECT entry, value FROM members WHERE field = 'favouriteCourses' AND list = 'users';
DELETE FROM favouriteSongbooks WHERE user IN (SELECT entry FROM changed WHERE list = 'users');
INSERT INTO favouriteSongbooks (user, songbook)
SELECT entry, value FROM members WHERE field = 'favouriteSongbooks' AND list = 'users';
DELETE FROM scoreViews WHERE user IN (SELECT entry FROM changed WHERE list = 'users');
INSERT INTO scoreViews (user, score, date, timeSpent)
SELECT entry, key, value ->> 'date', value ->> 'timeSpent' FROM maps WHERE field = 'views' AND list = 'users';
DELETE FROM lessonProgress WHERE user IN (SELECT entry FROM changed WHERE list = 'users');
INSERT INTO lessonProgress (user, lesson, isDone, position, date)
SELECT entry, key, value ->> 'isDone', value ->> 'position', value ->> 'date' FROM maps WHERE field = 'lessons' AND list = 'users';

INSERT INTO removedScores SELECT entry FROM deleted WHERE list = 'scores';
DELETE FROM scores WHERE id IN removedScores OR author NOT IN (SELECT id FROM users);
UPDATE feed SET score = NULL WHERE score NOT IN (SELECT id FROM scores);
UPDATE scores SET views = data ->> 'views', dateCreated = data ->> 'dateCreated', dateUpdated = data ->> 'dateUpdated'
FROM changed WHERE list = 'scores' AND entry = scores.id;
UPDATE lastId SET id = max(id, (SELECT coalesce(max(data ->> '$'), 0) FROM changed WHERE list = 'lastIds' AND entry = 'records'));
DELETE FROM scoreRatings WHERE score IN (SELECT entry FROM changed WHERE list = 'scores');
INSERT INTO scoreRatings (score, user, stars)
SELECT entry, key, value FROM maps WHERE field = 'ratings' AND list = 'scores';

-- Must run before the INSERT below. Deleting a comment also deletes everything at the places below it, where users may
-- have written in the meantime.
DELETE FROM comments WHERE id IN (SELECT entry FROM deleted WHERE list = 'comments')
  OR score NOT IN (SELECT id FROM scores) OR author NOT IN (SELECT id FROM users);
INSERT INTO comments (id, score, author, body, dateCreated, place)
SELECT entry, data ->> 'score', data ->> 'author', data ->> 'body', data ->> 'dateCreated',
  replace(trim(data ->> 'place', '[]'), ',', '.')
FROM changed WHERE list = 'comments'
ON CONFLICT (id) DO UPDATE SET author = excluded.author, body = excluded.body, dateCreated = excluded.dateCreated,
  place = excluded.place;
DELETE FROM commentLikes WHERE comment IN (SELECT entry FROM changed WHERE list = 'comments');
INSERT INTO commentLikes (comment, user)
SELECT entry, value FROM members WHERE field = 'likes' AND list = 'comments';

DELETE FROM favourites WHERE score IN (SELECT entry FROM changed WHERE list = 'scores')
  AND (score, user) NOT IN (SELECT entry, key FROM maps WHERE field = 'keptBy');
INSERT INTO favourites (score, user, date, since)
SELECT entry, key, value, coalesce((
  SELECT id FROM comments WHERE score = entry AND dateCreated <= value ORDER BY id DESC LIMIT 1
), 0)
FROM maps WHERE field = 'keptBy'
ON CONFLICT (user, score) DO UPDATE SET date = excluded.date;

DELETE FROM sets WHERE id IN (SELECT entry FROM deleted WHERE list = 'sets' UNION SELECT entry FROM changed WHERE list = 'sets');
DELETE FROM setScores WHERE setId NOT IN (SELECT id FROM sets);
INSERT INTO sets (id, owner, title, description, isPrivate)
SELECT entry, data ->> 'owner', data ->> 'title', data ->> 'description', data ->> 'isPrivate'
FROM changed WHERE list = 'sets';
INSERT INTO setScores (setId, score)
SELECT entry, item.value FROM changed, json_each(data, '$.scores') AS item WHERE list = 'sets';

INSERT INTO courseRatings (course, user, stars) SELECT entry, key, value FROM maps WHERE list = 'courses';
DELETE FROM courseComments WHERE id IN (SELECT entry FROM deleted WHERE list = 'courseComments');
INSERT INTO courseComments (id, course, author, body, dateCreated, parent)
SELECT entry, data ->> 'course', data ->> 'author', data ->> 'body', data ->> 'dateCreated', nullif(data ->> 'parent', 0)
FROM changed WHERE list = 'courseComments'
ON CONFLICT (id) DO UPDATE SET author = excluded.author, body = excluded.body, dateCreated = excluded.dateCreated;

-- Subtracts the catalog's initial views, which version 2 included.
INSERT INTO songbookViews
SELECT entry, data ->> 'views' - (200 + entry * 7919 % 8000) FROM changed WHERE list = 'songbooks';
INSERT INTO songbookRatings (songbook, user, stars) SELECT entry, key, value FROM maps WHERE list = 'songbooks';
DELETE FROM reviews
WHERE id IN (SELECT entry FROM deleted WHERE list = 'reviews' UNION SELECT entry FROM changed WHERE list = 'reviews');
DELETE FROM reviewLikes WHERE review NOT IN (SELECT id FROM reviews);
INSERT INTO reviews (id, songbook, author, body, dateCreated)
SELECT entry, data ->> 'songbook', data ->> 'author', data ->> 'body', data ->> 'dateCreated'
FROM changed WHERE list = 'reviews';
INSERT INTO reviewLikes (review, user)
SELECT entry, value FROM members WHERE field = 'likes' AND list = 'reviews';

INSERT INTO visitors (name, user)
SELECT entry, CASE WHEN entry LIKE 'user/%' THEN CAST(substr(entry, 6) AS INTEGER) END
FROM changed WHERE list IN ('openedSongbooks', 'quizAnswers')
UNION ALL SELECT 'client/' || entry, NULL FROM changed WHERE list = 'variations'
ON CONFLICT (name) DO NOTHING;
DELETE FROM openedSongbooks WHERE visitor IN (SELECT entry FROM changed WHERE list = 'openedSongbooks');
INSERT INTO openedSongbooks (visitor, songbook)
SELECT entry, item.value FROM changed, json_each(data) AS item WHERE list = 'openedSongbooks' ORDER BY item.key DESC;
REPLACE INTO quizAnswers (visitor, quiz, answers)
SELECT entry, item.value ->> 0, item.value -> 1 FROM changed, json_each(data, '$."$map"') AS item
WHERE list = 'quizAnswers';
INSERT INTO variations (visitor, experiment, variation)
SELECT 'client/' || entry, CAST(item.key AS INTEGER), item.value FROM changed, json_each(data) AS item
WHERE list = 'variations';

INSERT INTO feed (id, user, verb, date, actor, score, comment)
SELECT entry, data ->> 'to', data ->> 'verb', data ->> 'date', data ->> 'from',
  (SELECT id FROM scores WHERE id = data ->> 'score'),
  -- Version 1 and the first databases of version 2 stored a copy of the comment instead of its id.
  coalesce(data -> 'comment' ->> 'id', data ->> 'comment')
-- Entries about comments on favorites (verb 26) aren't stored any more.
FROM changed WHERE list = 'feed' AND data ->> 'verb' IS NOT 26;

-- Older entries have no expiry date, so they are kept for another 30 days.
INSERT INTO spentTokens SELECT entry, CASE data WHEN 'true' THEN unixepoch() + 30 * 86400 ELSE data ->> '$' END
FROM changed WHERE list = 'spentTokens';
INSERT INTO unusedPairs SELECT entry, data ->> '$' FROM changed WHERE list = 'unusedPairs';
INSERT INTO answers (id, date, answer)
SELECT entry, data ->> 'date', data ->> 'answer' FROM changed WHERE list = 'answers' ORDER BY data ->> 'date';
REPLACE INTO secrets SELECT entry, data ->> '$' FROM changed WHERE list = 'secrets';

DROP VIEW changed;
DROP VIEW deleted;
DROP TABLE maps;
DROP TABLE members;
DROP TABLE rows;

/**
 * Reads courses.txt. The first lines of a course are its id and name; its instrument, level and topics; a description;
 * and its goals. "#" starts a unit. The line of a lesson ends with the length of its video, or with "=" and the title of
 * the score that students get instead. Indented lines below a lesson are further files to download.
 */

import { readFileSync } from 'node:fs';
import type { NewRow } from '../database/schema';
import type { Course, Lesson, Material } from '../records';
import type { Choice } from './choices';
import { courseInstruments, courseLevels } from './courseChoices';
import { daysAgo } from './dates';
import { allSeedScores } from './scores';

const FIRST_ID = 301;
/** Duration in seconds of a lesson that is a sheet instead of a video. */
const SHEET_SECONDS = 120;

const scoreIds = new Map(allSeedScores.map(({ id, title }) => [title, id]));

function findScoreId(title: string): number {
  const id = scoreIds.get(title);
  if (!id) throw new Error(`courses.txt: There is no score called "${title}"`);
  return id;
}

const getChoiceId = (choices: Choice[], name: string) =>
  Number(choices.find((choice) => choice.name.toLowerCase() === name)?.id);

/** Reads a line such as "Your practice sheet = Minuet in G". */
function readMaterial(id: number, line: string): Material {
  const [name = '', scoreTitle] = line.trim().split(' = ');
  return scoreTitle ? { id, name: `${name}.pdf`, score: findScoreId(scoreTitle) } : { id, name };
}

function readLesson(id: number, text: string): Lesson {
  const [line = '', ...fileLines] = text.split('\n');
  const [, name = line, minutes, seconds] = /^(.*) (\d+):(\d\d)$/.exec(line) ?? [];
  const mainMaterial = readMaterial(id * 10, name);
  return {
    id,
    name: mainMaterial.name.replace(/\.pdf$/, ''),
    duration: minutes ? Number(minutes) * 60 + Number(seconds) : SHEET_SECONDS,
    mainMaterial,
    files: fileLines.map((fileLine, i) => readMaterial(id * 10 + i + 1, fileLine)),
  };
}

function readCourse(text: string): Course {
  const [head = '', ...unitTexts] = text.trim().split('\n# ');
  const [title = '', details = '', description = '', ...aims] = head.split('\n');
  const [, idText, name = ''] = /^(\d+) (.*)/.exec(title) ?? [];
  if (!idText) throw new Error(`courses.txt: There is no id before "${title}"`);
  const id = Number(idText);
  const i = id - FIRST_ID;
  const [instrumentName = '', levelName = '', topics = ''] = details.split(' | ');
  let lessonId = id * 100;
  return {
    id,
    name,
    instrument: getChoiceId(courseInstruments, instrumentName),
    level: getChoiceId(courseLevels, levelName),
    topics: topics.split(', '),
    description,
    aims: aims.map((aim) => aim.slice(2)),
    units: unitTexts.map((unitText, n) => {
      const [unitName = '', ...lessonTexts] = unitText.split(/\n(?! )/);
      return { id: id * 10 + n + 1, name: unitName, lessons: lessonTexts.map((line) => readLesson(++lessonId, line)) };
    }),
    age: 90 + ((i * 97) % 600),
    views: 300 + ((i * 5417) % 9000),
  };
}

/** Threads of comments. Each starts with a comment, followed by its replies. `age` is in days. */
type Threads = [author: number, age: number, body: string][][];

const firstCourseThreads: Threads = [
  [
    [104, 60, 'Is it normal that my left hand forgets everything as soon as the right one joins in?'],
    [2, 59, 'Completely. Half as fast, and say the counts aloud.'],
    [118, 58, 'Mine took two weeks. Then one morning it was simply there.'],
    [104, 40, 'It was there this morning!'],
  ],
  [[1, 31, 'I play the minuet for my plants now. They are thriving.']],
  [[131, 12, 'The lesson about the chair alone was worth it. No more sore neck.']],
];
const otherThreads: Threads[] = [
  [[[109, 44, 'Short, calm and to the point. More of this, please.']]],
  [
    [
      [122, 80, 'Could somebody tell me which edition is used here?'],
      [140, 79, 'It’s in the catalogue. The sheet is attached to the last lesson.'],
    ],
    [[147, 25, 'Did the second unit twice and don’t regret it.']],
  ],
  [
    [[115, 18, 'I came for one lesson and stayed for the whole course.']],
    [[152, 9, 'My teacher noticed the difference. I told her I had practised.']],
  ],
];

export function getSeedCourseComments({ id: courseId }: Course): NewRow<'courseComments'>[] {
  if (courseId === 304) return [];
  const threads = courseId === FIRST_ID ? firstCourseThreads : otherThreads[courseId % otherThreads.length]!;
  return threads.flatMap((thread, t) =>
    thread.map(([author, age, body], i) => {
      const threadId = courseId * 100 + t * 10 + 1;
      return {
        id: threadId + i,
        course: courseId,
        author,
        body,
        dateCreated: daysAgo(age),
        parent: i ? threadId : null,
      };
    }),
  );
}

// Older copies of the project on Windows have CRLF line endings, even after an upgrade.
const texts = readFileSync('service/seed/courses.txt', 'utf8').replaceAll('\r\n', '\n').split('\n\n');

export const allSeedCourses = texts.map(readCourse);

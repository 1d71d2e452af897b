import { translate } from '@/locale';

/** Comes from outside: it stays one piece of the path, whatever it holds. */
const piece = (text = '') => encodeURIComponent(text);

/** The path in the app for each kind of target that attribution names. */
const CREATORS = new Map<string | undefined, (target?: string) => string>([
  ['scores', () => 'scores'],
  ['score_id', (id) => `score/${piece(id)}`],
  ['hub_section', (id) => `hub_section/${piece(id)}`],
  ['profile_id', (id) => `user/${piece(id)}`],
  ['courses', () => 'courses'],
  ['course_id', (id) => `course_id/${piece(id)}`],
  ['my_sets', (userName) => `my_sets/${piece(userName || translate('user.my'))}`],
  ['my_scores', () => 'my_scores'],
  ['favorites', () => 'favorites'],
]);

/** The app's own link to what attribution has found; nothing when it's a kind that this build doesn't know. */
export function createAppLink(value?: string, target?: string) {
  const getPath = CREATORS.get(value);
  return getPath && `vellora://${getPath(target)}`;
}

import { asyncStorage } from '@/core';
import { getCoursesState } from '@/legacy/courses';
import { changeActionSheetModalStatus } from '@/legacy/settings';
import { Screen } from '@/modules/navigation/screenNames';
import { coverScreen, signIn, startAnew as startApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { control } from '../../../service/testClient';
import { closeCourse, openCourse } from './courseThunks';

export const slice = () => getStoreValue(getCoursesState);

export const anna = 1;
/** Has watched, rated and liked nothing. */
export const dora = 5;

/** The service as it starts, and an online device that was never asked for feedback. Without a user, a guest's. */
export async function startAnew(user?: number) {
  store.dispatch(closeCourse());
  await startApp();
  store.dispatch(changeActionSheetModalStatus(false));
  for (const id of [301, 302]) await asyncStorage.removeItem(`@sentFeedback-${id}`);
  if (user) await signIn(user);
}

export async function open(id: number) {
  coverScreen(Screen.courseMain);
  await store.dispatch(openCourse(id));
  return slice().courseInfo!;
}

/** A fault for the next request, "GET /course/info". Without one it is refused. */
export function prepare(request: string, fault: object = { status: 500 }) {
  const [method, path] = request.split(' ');
  return control('next', { method, path: `/v2${path}`, ...fault });
}

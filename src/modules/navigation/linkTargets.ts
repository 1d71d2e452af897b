import type { TranslationKey } from '@/locale';
import { mainAppScreens as main, tabNavigators as tabs } from './screenNames';

interface LinkTarget {
  /** Path of links to the screen. ":userId" is a param of the route. Params that end in "Id" become numbers. */
  path: string;
  parse?: Record<string, (text: string) => unknown>;
  /** Name of the screen in shared links. The attribution service reports it together with the value of the param. */
  sharedAs?: string;
  /** Text for the param if the shared link has no value for it. */
  defaultText?: TranslationKey;
}
export type LinkTargets = Record<string, LinkTarget>;

export const linksByTab: LinkTargets = {
  [tabs.browse]: { path: 'scores', sharedAs: 'scores' },
  [tabs.learn]: { path: 'courses', sharedAs: 'courses' },
  [tabs.library]: { path: 'library' },
  [tabs.feed]: { path: 'feed' },
  [tabs.profile]: { path: 'profile' },
};

/** Links to the screens that open above the tabs. */
export const linksByScreen: LinkTargets = {
  // The score screen expects a whole score as its param, but a score with only an id is enough.
  [main.score]: {
    path: 'score/:score(\\d+)',
    parse: { score: (id) => ({ id: Number(id) }) },
    sharedAs: 'score_id',
  },
  [main.courseMain]: { path: 'course_id/:courseId', sharedAs: 'course_id' },
  [main.hubMain]: { path: 'hub_section/:hubId', sharedAs: 'hub_section' },
  [main.profileMain]: { path: 'user/:userId', sharedAs: 'profile_id' },
  [main.profileSet]: { path: 'my_sets/:userName', sharedAs: 'my_sets', defaultText: 'user.my' },
  [main.myProfileFavorites]: { path: 'favorites', sharedAs: 'favorites' },
  [main.mySheetmusic]: { path: 'my_scores', sharedAs: 'my_scores' },
  [main.allHubs]: { path: 'hubs' },
  [main.activity]: { path: 'activity' },
  [main.addSet]: { path: 'addSet' },
  [main.artist]: { path: 'artist' },
  [main.createEditSet]: { path: 'createEditSet' },
  [main.comments]: { path: 'comments' },
  [main.courseCommentThread]: { path: 'courseCommentThread' },
  [main.followers]: { path: 'followers' },
  [main.searchCourses]: { path: 'coursesSearch' },
  [main.songBook]: { path: 'librarySongbook' },
  [main.songBookOrders]: { path: 'librarySongbookOrders' },
  [main.songSheetmusic]: { path: 'songSheetmusic' },
  [main.userSetting]: { path: 'screenSettingsId' },
  [main.debug]: { path: 'debug' },
  [main.debugAnalytics]: { path: 'debugAnalytics' },
  [main.debugEvent]: { path: 'debugEvent' },
  [main.debugApi]: { path: 'debugApi' },
  [main.debugRequest]: { path: 'debugRequest' },
  [main.profileSheetMusic]: { path: 'profileSheetMusic' },
};

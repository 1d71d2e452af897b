import { ActivityReducer } from './activity';
import { AdvertisementReducer } from './advertisement';
import { AnalyticsReducer } from './analytics';
import { AppStateCallbackReducer } from './appStateCallback';
import { AsyncOperationsReducer } from './asyncOperations';
import { AuthReducer } from './auth';
import { CommentReducer } from './commentsState';
import { ExploreReducer } from './commonScores';
import { CoursesReducer } from './courses';
import { DateTimePickerModalReducer } from './dateTimePickerModal';
import { FavoriteReducer } from './favoriteScores';
import { FeedReducer } from './feed';
import { FeedbackReducer } from './feedback';
import { FilterReducer } from './filters';
import { HQSoundFontReducer } from './HQSoundFont';
import { LibraryReducer } from './library';
import { MigrationReducer } from './migration';
import { ModalReducer } from './modal';
import { NotificationsReducer } from './notifications';
import { ProfileReducer } from './profile';
import { ScoreInfoReducer } from './scoreInfo';
import { SearchReducer } from './search';
import { SettingsReducer } from './settings';
import { SongBookReducer } from './songBookScores';
import { UserReducer } from './users';
import { UserScoresReducer } from './userScores';

/** Reducers of the legacy slices, by their keys at the root of the state. */
export const legacyReducers = {
  auth: AuthReducer,
  commonScores: ExploreReducer,
  favoriteScores: FavoriteReducer,
  songBookScores: SongBookReducer,
  userScores: UserScoresReducer,
  profile: ProfileReducer,
  asyncOperations: AsyncOperationsReducer,
  settings: SettingsReducer,
  migration: MigrationReducer,
  advertisement: AdvertisementReducer,
  commentsState: CommentReducer,
  scoreInfo: ScoreInfoReducer,
  feedback: FeedbackReducer,
  library: LibraryReducer,
  search: SearchReducer,
  notifications: NotificationsReducer,
  modal: ModalReducer,
  users: UserReducer,
  feed: FeedReducer,
  activity: ActivityReducer,
  analytics: AnalyticsReducer,
  filters: FilterReducer,
  HQSoundFont: HQSoundFontReducer,
  dateTimePickerModal: DateTimePickerModalReducer,
  appStateCallback: AppStateCallbackReducer,
  courses: CoursesReducer,
};

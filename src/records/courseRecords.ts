// The records are the service's own, stored as they come.

export interface CourseSummary {
  id: number;
  tracking_id: number;
  name: string;
  /** The id of an item of the "level" filter, there a text. */
  level: number;
  /** In seconds. */
  duration: number;
  lesson_count: number;
  preview_link: string;
}

export interface CoursesSection {
  title: string;
  data: CourseSummary[];
  /** The search that lists the whole section, by filter; a list when there is none. */
  view_all_data: Record<string, string> | unknown[];
}

export interface CourseLesson {
  id: number;
  tracking_id: number;
  name: string;
  duration: number;
  /** Its place in the course. */
  order: number;
}

export interface CourseMaterial {
  id: number;
  lesson_id: number;
  name: string;
  placement: 'LESSON_MAIN_MATERIAL' | 'LESSON_ADDITIONAL_FILES';
  /** "STREAM_HLS" for a video, anything else is a document. */
  type: string;
  tracking_id: number;
  tracking: Record<string, unknown>;
}

export interface LessonProgress {
  lesson_id: number;
  /** 1 started, 2 completed. */
  status: number;
  /** How far the lesson was played, in seconds. */
  duration: number;
}

export interface CourseInfo {
  course: {
    id: number;
    tracking_id: number;
    name: string;
    lesson_count: number;
    duration: number;
    level: number;
    instrument_id: number;
    topics?: { name: string }[];
    /** HTML, like the requirements. */
    description: string;
    requirements: string;
    web_url: string;
    rating?: { user_rating?: number };
  };
  units: { tracking_id: number; name: string; lesson_position: number[] }[];
  lessons: CourseLesson[];
  materials: CourseMaterial[];
  progress?: LessonProgress[];
  start_lesson?: { id: number };
  tracking: Record<string, unknown>;
}

/** A unit with its lessons in their order. */
export interface CourseUnit {
  id: number;
  name: string;
  lessons: CourseLesson[];
}

export interface CourseComment {
  id: number;
  /** Unset or 0 for a comment that answers none. */
  parent_id?: number | string | null;
  body: string;
  date_created: number;
  user: { id: number; name: string; avatar_url?: string | null };
}

/** What a filter offers: a sort order has a `type`, a topic a `keyword`, any other an `id`. */
export interface CourseFilterItem {
  name: string;
  id?: string;
  type?: string;
  keyword?: string;
}
export type CourseFilters = Record<string, CourseFilterItem[]>;
/** The chosen values of each filter; under "text" the typed words. */
export type CourseFilterSelection = Record<string, string[]>;

export type ApiCourseFilters = Record<string, (CourseFilterItem & { key_word?: string })[]>;

export interface CourseFeedbackParams {
  lessonId: number;
  contentId: number;
  source: string;
}

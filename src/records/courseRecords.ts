// Records about courses. Most of them are stored exactly as the service returns them.

export interface CourseSummary {
  id: number;
  tracking_id: number;
  name: string;
  /** Id of an option in the "level" filter. In the filter itself, the id is a string. */
  level: number;
  /** In seconds. */
  duration: number;
  lesson_count: number;
  preview_link: string;
}

export interface CoursesSection {
  title: string;
  data: CourseSummary[];
  /** Search filters that find all courses of the section, or an empty array if there are none. */
  view_all_data: Record<string, string> | unknown[];
}

export interface CourseLesson {
  id: number;
  tracking_id: number;
  name: string;
  duration: number;
  /** Position in the course. */
  order: number;
}

export interface CourseMaterial {
  id: number;
  lesson_id: number;
  name: string;
  placement: 'LESSON_MAIN_MATERIAL' | 'LESSON_ADDITIONAL_FILES';
  /** "STREAM_HLS" for a video. Everything else is a document. */
  type: string;
  tracking_id: number;
  tracking: Record<string, unknown>;
}

export interface LessonProgress {
  lesson_id: number;
  /** 1 started, 2 completed. */
  status: number;
  /** Position up to which the lesson was played, in seconds. */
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
    /** HTML, like `requirements`. */
    description: string;
    requirements: string;
    web_url: string;
    rating?: { user_rating?: number };
  };
  units: { tracking_id: number; name: string; lesson_position: number[] }[];
  lessons: CourseLesson[];
  materials: CourseMaterial[];
  progress?: LessonProgress[];
  /** Lesson to continue with. Without an id, the course starts from the beginning. */
  start_lesson?: { id?: number };
  tracking: Record<string, unknown>;
}

/** A unit with its lessons, in order. */
export interface CourseUnit {
  id: number;
  name: string;
  lessons: CourseLesson[];
}

export interface CourseComment {
  id: number;
  /** Not set or 0 if the comment isn't a reply. */
  parent_id?: number | string | null;
  body: string;
  date_created: number;
  user: { id: number; name: string; avatar_url?: string | null };
}

/** An option of a filter. Sort orders have a `type`, topics have a `keyword`, and all others have an `id`. */
export interface CourseFilterItem {
  name: string;
  id?: string;
  type?: string;
  keyword?: string;
}
export type CourseFilters = Record<string, CourseFilterItem[]>;
/** Selected values of each filter. The key "text" contains the search text. */
export type CourseFilterSelection = Record<string, string[]>;

export type ApiCourseFilters = Record<string, (CourseFilterItem & { key_word?: string })[]>;

export interface CourseFeedbackParams {
  lessonId: number;
  contentId: number;
  source: string;
}

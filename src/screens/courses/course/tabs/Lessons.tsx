import { memo, useEffect, useEffectEvent } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { generateVariations, designExperimentId, useCheckingExperiment } from '@/core';
import { translate } from '@/locale';
import { getCompletedLessons } from '@/modules/courses/lessons';
import type { CourseUnit, LessonProgress } from '@/records/courseRecords';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { colors, layout } from '@/ui';
import { translateLessonsWord } from '../../courseTexts';
import { Unit } from './Unit';

interface Props {
  units: CourseUnit[];
  activeUnit: number;
  activeLesson: number;
  expandedUnit: number;
  lessonsCount: number;
  /** In seconds. */
  lessonsDuration: number;
  progress?: LessonProgress[];
  onUnitChange: (unitIndex: number, unitId: number) => void;
  onLessonChange: (unitIndex: number, lessonIndex: number) => void;
}

function ProgressTitle({ completedLessons, lessonsCount }: { completedLessons: number; lessonsCount: number }) {
  const percent = lessonsCount ? Math.round((completedLessons / lessonsCount) * 100) : 0;
  return (
    <>
      <View style={styles.progressLine}>
        <Text style={styles.percent}>{`${percent}% ${translate('courses.course_completed')}`}</Text>
        <Text style={styles.count}>
          {translate('courses.lessons.completed', { completedLessons, lessonsCount, lessons: translateLessonsWord() })}
        </Text>
      </View>
      <View style={styles.track}>
        <View style={[styles.fill, { width: `${Math.min(percent, 100)}%` }]} />
      </View>
    </>
  );
}

function formatDuration(seconds: number) {
  const hours = Math.floor(seconds / 3600);
  const minutesText = `${Math.floor((seconds % 3600) / 60)} ${translate('courses.minutes')}`;
  return hours > 0 ? `${hours} ${translate('courses.hours')} ${minutesText}` : minutesText;
}

const commaVariations = generateVariations(false, [true]);

function DurationTitle({ lessonsCount, lessonsDuration }: Pick<Props, 'lessonsCount' | 'lessonsDuration'>) {
  const lessonsWord = translateLessonsWord();
  const durationText = formatDuration(lessonsDuration);
  const text = useCheckingExperiment(designExperimentId, commaVariations)
    ? `${lessonsCount} ${lessonsWord}, ${durationText}`
    : translate('courses.lessons.duration_title', {
        lessonsCount,
        lessons: lessonsWord,
        lessonsDuration: durationText,
      });
  return <Text style={styles.duration}>{text}</Text>;
}

export const Lessons = memo(function Lessons(props: Props) {
  const { units, activeUnit, activeLesson, expandedUnit, lessonsCount, lessonsDuration, progress } = props;
  const reportView = useEffectEvent(() => {
    const item_id = units[activeUnit]?.lessons[activeLesson]?.id;
    reportEvent(AnalyticsEvents.COURSE_LESSONS_SHOW, { item: 'lesson', item_id });
  });
  useEffect(() => reportView(), []);

  return (
    <View style={styles.tab}>
      <ProgressTitle completedLessons={getCompletedLessons(progress)} lessonsCount={lessonsCount} />
      <DurationTitle lessonsCount={lessonsCount} lessonsDuration={lessonsDuration} />
      {units.map((unit, index) => (
        <Unit
          key={unit.id}
          unit={unit}
          index={index}
          progress={progress}
          activeLesson={index === activeUnit ? activeLesson : undefined}
          isExpanded={index === expandedUnit}
          withoutDropdown={units.length === 1}
          onUnitPress={props.onUnitChange}
          onLessonPress={props.onLessonChange}
        />
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  tab: { paddingHorizontal: layout.baseMarginFromEdges, paddingBottom: 60 },
  progressLine: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  percent: { fontSize: 14, lineHeight: 20, fontWeight: '500', color: colors.text900 },
  count: { fontSize: 14, lineHeight: 20, color: colors.gray500 },
  track: { height: 4, marginTop: 8, marginBottom: 28, borderRadius: 2, backgroundColor: colors.grayDisabled },
  fill: { height: 4, borderRadius: 2, backgroundColor: colors.green500 },
  duration: { marginBottom: 10, fontSize: 14, lineHeight: 20, color: colors.gray500 },
});

import { memo } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { generateVariations, designExperimentId, platform, useCheckingExperiment } from '@/core';
import { translate } from '@/locale';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { CoursesSection } from '@/records/courseRecords';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { AppText, layout, LinkButton } from '@/ui';
import { translateIfKnown } from '../courseTexts';
import { CoursesCarouselItem } from './CoursesCarouselItem';

const maxCardsOnPhone = 3;
const titleWidths = generateVariations<`${number}%`>('80%', ['100%']);

function viewAll(title: string, filterParams: Record<string, string>) {
  reportEvent(AnalyticsEvents.COURSES_ALL_CLICK, { screen: Screen.coursesMain });
  const filters = Object.fromEntries(
    Object.entries(filterParams).map(([key, joinedValues]) => [key, String(joinedValues).split(',')]),
  );
  NavigationService.navigate(Screen.searchCourses, { title, filters });
  reportEvent(AnalyticsEvents.COURSES_VIEW_ALL_OPEN, { type: title });
}

export const CoursesCarousel = memo(function CoursesCarousel({ section }: { section: CoursesSection }) {
  const { title, data, view_all_data: filterParams } = section;
  const courses = platform.isTablet || title === 'Continue studying' ? data : data.slice(0, maxCardsOnPhone);
  const maxWidth = useCheckingExperiment(designExperimentId, titleWidths);
  const heading = translateIfKnown('courses.title.', title);

  return (
    <View role="group" aria-label={heading} style={styles.section}>
      <View style={styles.titleRow}>
        <AppText
          role="heading"
          rawText={heading}
          font="f20w500vf"
          numberOfLines={2}
          style={[styles.title, { maxWidth }]}
        />
        {filterParams && !Array.isArray(filterParams) && (
          <LinkButton text={translate('view.all')} size="small" onPress={() => viewAll(title, filterParams)} />
        )}
      </View>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.strip}>
        {courses.map((course) => (
          <CoursesCarouselItem key={course.id} course={course} />
        ))}
      </ScrollView>
    </View>
  );
});

const styles = StyleSheet.create({
  section: { paddingBottom: 28 },
  titleRow: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    marginHorizontal: layout.baseMarginFromEdges,
    marginBottom: 12,
  },
  title: { flexShrink: 1 },
  strip: { gap: 16, paddingHorizontal: layout.baseMarginFromEdges },
});

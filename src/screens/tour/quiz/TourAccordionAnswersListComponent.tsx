/*
 * Shows a question above a scrolling list of its answers. The answers, flat or nested in sections,
 * are first converted to one flat array of rows, and each row is then drawn as a section header or
 * as an answer. The selection is owned by the parent and compared by id, so it never changes the
 * rows themselves. A timer marks the opening period, in which rows may animate.
 */
import { useEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import type { TQuizAnswer, TQuizPage } from '@/modules/quiz/quizTypes';
import { AppText, brandFonts, colors, globalStyles, RecyclingList } from '@/ui';
import { useHasTimePassed } from '../parts/motion';
import { scaleSize, tourStyles } from '../parts/tourStyles';
import { TourVariantsListItemComponent } from './TourVariantsListItemComponent';

/**
 * A row is either a header or an answer, and the presence of `header` tells them apart. Two titled
 * sections with two answers and one answer give five rows. A section without a title adds no
 * header.
 */
type Row = { key: string } & ({ header: string } | { item: TQuizAnswer; index: number; isLastItem: boolean });

/**
 * `index` and `isLastItem` count within the array passed in, so they start again in each section.
 * The key prefixes keep an answer and a section with the same id from colliding.
 */
const toAnswerRows = (answers: TQuizAnswer[]): Row[] =>
  answers.map((item, index) => ({ key: `choice${item.id}`, item, index, isLastItem: index === answers.length - 1 }));

/** Converts answers to the rows of the list. If the first answer has nested answers, each answer becomes a section. */
const toRows = (answers: TQuizAnswer[]): Row[] =>
  answers[0]?.data?.length
    ? answers.flatMap(({ id, title, data = [] }) => [
        ...(title ? [{ key: `section${id}`, header: title }] : []),
        ...toAnswerRows(data),
      ])
    : toAnswerRows(answers);

/** Time in ms in which rows appear with an animation. Rows that the user scrolls to later appear at once. */
const openingDuration = 600;

interface Props {
  quizData: TQuizPage;
  selectedIds: number[];
  isMultiSelect: boolean;
  isNewDesign: boolean;
}

/** Quiz page with a question and its answers. */
export function TourAccordionAnswersListComponent({ quizData, selectedIds, isMultiSelect, isNewDesign }: Props) {
  // Selecting an answer re-renders this component, but the rows stay the same array until the
  // page's answers change.
  const rows = useMemo(() => toRows(quizData.answers), [quizData.answers]);
  // True for the first 600 ms after mounting. The timer then causes a render that passes `false`
  // to the answers.
  const isOpening = !useHasTimePassed(openingDuration);

  const renderItem = ({ item: row }: { item: Row }) =>
    'header' in row ? (
      <TourAccordionAnswersListSectionHeader title={row.header} />
    ) : (
      <TourVariantsListItemComponent
        item={row.item}
        index={row.index}
        isLastItem={row.isLastItem}
        isSelected={selectedIds.includes(row.item.id)}
        {...{ isMultiSelect, isNewDesign, isOpening }}
      />
    );

  // The rows don't contain the selection, so the list gets it separately as `extraData` to notice
  // a change.
  return (
    <View style={globalStyles.flex1FullWidth}>
      <Question page={quizData} />
      <RecyclingList
        data={rows}
        extraData={selectedIds}
        keyExtractor={({ key }) => key}
        renderItem={renderItem}
        estimatedItemSize={64}
        recycleItems={false}
        contentContainerStyle={styles.rows}
      />
    </View>
  );
}

/**
 * Level 2 places the section below the question, which is the page's main heading.
 */
const TourAccordionAnswersListSectionHeader = ({ title }: { title: string }) => (
  <AppText
    role="heading"
    aria-level={2}
    font="f14w500vf"
    adaptiveSize
    brandColor="contentSecondary"
    rawText={title}
    style={[tourStyles.column, styles.header]}
  />
);

/**
 * Slides the question up by 60 px in 300 ms on mounting. The quiz container gives its content a
 * new key for each step, so the slide plays again on the next page.
 */
function Question({ page }: { page: TQuizPage }) {
  const offset = useSharedValue(60);
  useEffect(() => offset.set(withTiming(0, { duration: 300 })), [offset]);
  const slideInStyle = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  return (
    <Animated.View style={[tourStyles.column, styles.question, slideInStyle]}>
      <AppText role="heading" rawText={page.title} style={styles.title} />
      {!!page.sub_title && (
        <AppText font="f14w400vf" adaptiveSize brandColor="contentSecondary" rawText={page.sub_title} />
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  question: { gap: scaleSize(8), paddingTop: scaleSize(40), paddingBottom: scaleSize(16) },
  title: { color: colors.text900, fontFamily: brandFonts.semibold, fontSize: scaleSize(24), lineHeight: scaleSize(30) },
  rows: { paddingBottom: scaleSize(32) },
  header: { paddingTop: scaleSize(20), paddingBottom: scaleSize(10) },
});

import { StyleSheet, Text, View } from 'react-native';
import { ActionSheetTypes, getActionSheetModalStatus, getActionSheetModalType } from '@/legacy/settings';
import { translate } from '@/locale';
import { getHasSessionEnded } from '@/modules/auth/authStoreChunk';
import { getCoursesField } from '@/modules/courses/courseSelectors';
import { loadCourseAdditionalContent } from '@/modules/courses/materialThunks';
import { type RootState, useActions, useValues } from '@/store';
import { colors, FormButton } from '@/ui';
import { showCourseFailure } from '../courseTexts';
import { usePlayerHeight } from './player/usePlayerHeight';
import { VideoPlayer } from './player/VideoPlayer';
import type { CurrentLesson } from './useCurrentLesson';

const getIsFeedbackShown = (state: RootState) =>
  getActionSheetModalStatus(state) && getActionSheetModalType(state) === ActionSheetTypes.COURSES_FEEDBACK;
const getIsCovered = (state: RootState) => getIsFeedbackShown(state) || getHasSessionEnded(state);

function DocumentLesson({ currentLesson: { lesson, material, activeLesson } }: { currentLesson: CurrentLesson }) {
  const [isLoading] = useValues([getCoursesField('isMaterialsLoading')]);
  const { download } = useActions({ download: loadCourseAdditionalContent });
  async function handleDownloadPdf() {
    if (material && !(await download(material, -1))) showCourseFailure();
  }

  return (
    <View style={[styles.document, { minHeight: usePlayerHeight() }]}>
      <Text style={styles.text}>{`${translate('courses.lesson')} №${activeLesson + 1}`}</Text>
      <Text style={styles.name}>{lesson.name}</Text>
      <Text style={styles.text}>{translate('courses.pdf_lesson')}</Text>
      <FormButton
        label={translate('courses.download_pdf')}
        isLoading={isLoading}
        onPress={() => void handleDownloadPdf()}
        style={styles.button}
      />
    </View>
  );
}

/** The top of the screen: black at first, then the lesson's video or its document. */
export function LessonView({ currentLesson }: { currentLesson: CurrentLesson }) {
  const [isCovered] = useValues([getIsCovered]);
  const height = usePlayerHeight();
  if (!currentLesson.isVideoVisible) return <View style={{ height, backgroundColor: colors.black }} />;
  if (currentLesson.isDocument) return <DocumentLesson currentLesson={currentLesson} />;
  return (
    <VideoPlayer
      lesson={currentLesson.lesson}
      uri={currentLesson.content}
      lessonStartTime={currentLesson.lessonStartTime}
      hasNext={currentLesson.hasNext}
      nextLesson={currentLesson.handleNextLesson}
      isCovered={isCovered}
      hasFailed={currentLesson.hasFailed}
      onError={currentLesson.handleFailure}
      onRetry={currentLesson.retry}
      playbackHandlers={currentLesson.playbackHandlers}
    />
  );
}

const styles = StyleSheet.create({
  document: { alignItems: 'center', justifyContent: 'center', gap: 8, padding: 20, backgroundColor: colors.white100 },
  name: { fontSize: 18, lineHeight: 24, fontWeight: '600', textAlign: 'center', color: colors.text900 },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: colors.gray700 },
  button: { maxWidth: 280, marginTop: 8 },
});

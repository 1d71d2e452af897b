import { useState } from 'react';
import { Animated, Image, ScrollView, StyleSheet } from 'react-native';
import { useWindowDimensions } from '@/core';
import { fillContentWithReplacements, parsePageSettings } from '@/modules/quiz/pageSettings';
import type { ByPage, TQuizPage } from '@/modules/quiz/quizTypes';
import { AppText, FadeAnimationComponent, OnboardingTitleComponent, replacerText } from '@/ui';
import { useTimingAnimation } from '../parts/motion';
import { scaleSize, tourStyles } from '../parts/tourStyles';

/** Matches Chinese, Japanese and Korean characters. In the large type of the title, their lines would touch. */
const cjkCharacters = /[\u3040-\u30FF\u4E00-\u9FFF\uAC00-\uD7AF]/;

interface Props {
  quizData: TQuizPage;
  quizAnswers: ByPage<number[]>;
}

/** Quiz page without a question. Its text depends on the user's previous answers. */
export function QuizSocialProofComponent({ quizData, quizAnswers }: Props) {
  const { title, answers } = parsePageSettings(quizData) ?? {};
  const text = fillContentWithReplacements(quizData.content ?? '', quizAnswers, answers);
  return (
    <FadeAnimationComponent duration={500} withExiting={false}>
      <ScrollView>
        {!!quizData.image_top && <TopPicture uri={quizData.image_top} />}
        <OnboardingTitleComponent
          title={title || 'Vellora is made for musicians'}
          contentStyle={styles.titleBlock}
          titleStyle={!cjkCharacters.test(title ?? '') && styles.title}
        />
        <AppText
          font="f17w400vf"
          adaptiveSize
          rawText={replacerText({ text })}
          style={[tourStyles.column, styles.text]}
        />
      </ScrollView>
    </FadeAnimationComponent>
  );
}

/** Picture at the top of the page. It is smaller in a low window, to leave space for the text. */
function TopPicture({ uri }: { uri: string }) {
  const { height } = useWindowDimensions();
  const [isLoaded, setIsLoaded] = useState(false);
  const opacity = useTimingAnimation({ from: 0, to: isLoaded ? 1 : 0, duration: 300 });
  return (
    <Animated.View style={{ height: Math.min(scaleSize(270), 0.4 * height), opacity }}>
      <Image source={{ uri }} onLoad={() => setIsLoaded(true)} style={StyleSheet.absoluteFill} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  titleBlock: { marginTop: scaleSize(40) },
  title: { fontSize: scaleSize(46), lineHeight: scaleSize(42) },
  text: { marginVertical: scaleSize(16), lineHeight: scaleSize(24) },
});

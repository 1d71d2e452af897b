/*
 * Greets the user by name below a picture. The rebranded design uses a fixed title with markers
 * for decorative letters, the other one a translated title; both end with the same name suffix and
 * share the invitation.
 */
import { Image, StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { useValues } from '@/store';
import { FadeAnimationComponent, images, OnboardingTitleComponent, replacerText } from '@/ui';
import { scaleSize, tourStyles } from '../parts/tourStyles';
import { TourTitle } from '../parts/TourTitle';

/** Title in decorative letters, which is the same in all languages. */
const decorativeTitle = 'Ni[kSymphony]c[/kSymphony]e to [kSymphony]m[/kSymphony]eet y[kSymphony]o[/kSymphony]u';
/**
 * Picked once when the module loads, since the device type doesn't change while the app runs.
 */
const noteHeads = platform.isTablet ? images.fancyNoteHeadsTablet : images.fancyNoteHeads;

export function TourGreetings({ isRebrandingExp }: { isRebrandingExp: boolean }) {
  // The name is trimmed before use: ' Ann ' gives the suffix ', Ann', while an empty name or one
  // of spaces gives '', so no stray comma follows the title.
  const [userName] = useValues([quizStoreChunk.props.getUserName]);
  // The name can be missing, because the arrow key skips the input.
  const titleSuffix = userName.trim() && `, ${userName.trim()}`;
  const invitation = translate('marketing.lets_get_to_know_each_other');
  // The suffix is appended after replacerText has processed the title, so the name itself isn't
  // searched for markers.
  return (
    <FadeAnimationComponent delay={500} exitDuration={500} style={styles.step}>
      <View style={[tourStyles.column, styles.pictureBox]}>
        <Image source={noteHeads} resizeMode="contain" style={styles.picture} />
      </View>
      {isRebrandingExp ? (
        <OnboardingTitleComponent
          title={[...replacerText({ text: decorativeTitle }), titleSuffix]}
          subTitle={invitation}
          titleStyle={styles.decorativeTitle}
        />
      ) : (
        <TourTitle
          title={translate('marketing.nice_to_meet_you') + titleSuffix}
          subTitle={invitation}
          isRebrandingExp={false}
        />
      )}
    </FadeAnimationComponent>
  );
}

/**
 * The picture box may shrink below its set height when space is short, and the image scales down
 * inside it without being cropped.
 */
const styles = StyleSheet.create({
  step: { justifyContent: 'center' },
  pictureBox: { flexShrink: 1, height: scaleSize(210), marginBottom: scaleSize(24) },
  picture: { width: '100%', height: '100%' },
  decorativeTitle: { fontSize: scaleSize(64), lineHeight: scaleSize(62) },
});

/*
 * Turns a hub record into a header card with a title, a line of counts and a follow button. It
 * keeps no state: a press goes to the parent through `onButtonPress`, and the button's text and
 * colors change when a new `hub` arrives with another `subscribed` value.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { type HubInfo, isHubPopular } from '@/records/hubs';
import { legacyUtils } from '@/records/legacyUtils';
import { AppText, brandColors, CommonTouchable, layout } from '@/ui';
import { HubIcon } from './HubIcon';
import { getHubIcon } from './hubStyles';

const { formatNumber } = legacyUtils;

/** Shows a hub's follower and score counts, and a follow button. Hidden if either count is 0, and for "Popular". */
export function HubCard({ hub, onButtonPress }: { hub: HubInfo; onButtonPress: () => void }) {
  const { subscribers, scores, subscribed } = hub;
  // A missing count hides the card just like 0 does.
  if (!subscribers || !scores || isHubPopular(hub.id)) return null;
  const icon = getHubIcon(hub.icon);
  // The two parts are joined with a comma below, so 5 followers and 20 scores become one line with
  // the follower count first.
  const counts = [
    `${formatNumber(subscribers)} ${translate('screen_hub.followers')}`,
    `${formatNumber(scores)} ${translate('screen_hub.scores')}`,
  ];
  // The icon is left out completely if the hub has no known one. `HubIcon` would otherwise keep an
  // empty space of 52 before the texts.
  return (
    <View style={styles.card}>
      <View style={styles.top}>
        {icon && <HubIcon icon={icon} size={52} />}
        <View style={styles.texts}>
          <AppText font="f15w450" rawText={hub.title} numberOfLines={1} />
          <AppText font="f13w400vf" brandColor="contentSecondary" rawText={counts.join(', ')} />
        </View>
      </View>
      <CommonTouchable onPress={onButtonPress} style={[styles.button, subscribed && styles.following]}>
        <AppText
          font="f15w450"
          brandColor={subscribed ? 'contentPrimary' : 'contentOnColor'}
          localized={subscribed ? 'user.unfollow' : 'user.follow'}
        />
      </CommonTouchable>
    </View>
  );
}

/**
 * The radius of 22 is half the button's height of 44, which makes its ends round, so change both
 * together. `following` comes after `button` in the style array and thereby replaces its
 * background.
 */
const styles = StyleSheet.create({
  card: { marginTop: 12, marginHorizontal: layout.baseMarginFromEdges },
  top: { flexDirection: 'row', alignItems: 'center', gap: 12, height: 48 },
  texts: { flex: 1, gap: 4 },
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    maxWidth: layout.maxWidthTabletContainer,
    height: 44,
    marginTop: 16,
    marginBottom: 28,
    borderRadius: 22,
    backgroundColor: brandColors.accentBrand,
  },
  following: { backgroundColor: brandColors.backgroundInactive },
});

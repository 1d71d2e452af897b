/*
 * Shows the facts about the current score in a bottom sheet: statistics, description, links to the
 * composition and the artist, and rows of metadata. The sheet's content reads the score from the
 * store, and helpers turn it into pairs of texts. Their order differs: statistics come as value
 * and label, metadata as label and value. Parts without data are left out, along with the dividers
 * that belong to them.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useWindowDimensions } from '@/core';
import { translate, type TranslationKey } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import {
  AppText,
  BottomSheetHeader,
  CommonTouchable,
  Divider,
  layout,
  layoutHelpers,
  NativeBottomSheetNativeID,
  TruncatedText,
  useAppSafeArea,
} from '@/ui';
import { getScoreStatRows, getScoreMetadataRows } from './scoreFacts';
import { ScoreScreenSheet } from './ScoreScreenSheet';

/** Sheet with all facts about the score. */
export const DescriptionScoreSheet = () => (
  <ScoreScreenSheet openEvent="presentScoreDescription" hideHandle content={DescriptionModalComponent} />
);

function DescriptionModalComponent({ onHide }: { onHide: () => void }) {
  // There may be no score, so each access below has to cope with undefined.
  const score = useCurrentScore();
  const { navigate } = useAppNavigation();
  const { bottom } = useAppSafeArea({ bottom: 16 });

  // The fallback gives the helper a string even without a score or song name. The result also
  // decides whether the divider below the links is drawn.
  const songName = layoutHelpers.capitalizeFirstLetter(score?.songName ?? '');

  // Called while rendering, this only returns the press handler. The params are built at that time
  // too, so their id can be undefined; without a score, the handler does nothing. The sheet is
  // told to hide before the new screen opens.
  const createLinkHandler = (screenName: typeof Screen.songSheetmusic | typeof Screen.artist, params: object) => () => {
    if (!score) return;
    onHide();
    navigate(screenName, params);
  };

  return (
    <>
      <BottomSheetHeader title={score?.title} />
      <ScrollView id={NativeBottomSheetNativeID} contentContainerStyle={[styles.content, { paddingBottom: bottom }]}>
        <View style={styles.stats}>
          {getScoreStatRows(score).map(([value, label], index) => (
            <View key={index} style={styles.stat}>
              <AppText rawText={value} oldColor="text900" oldFont="f16w500" />
              <AppText rawText={label} oldColor="gray500" style={styles.text} />
            </View>
          ))}
        </View>
        <Divider style={styles.divider} />
        {!!score?.description && <Description text={score.description} />}
        <OriginLink
          title="artists.based_on"
          name={songName}
          onPress={createLinkHandler(Screen.songSheetmusic, { compositionId: score?.songId })}
        />
        <OriginLink
          title="artists.by"
          name={score?.artistName}
          onPress={createLinkHandler(Screen.artist, { artistId: score?.artistId })}
        />
        {(songName || score?.artistName) && <Divider style={styles.divider} />}
        {getScoreMetadataRows(score).map(([label, value]) => (
          <View key={label} style={styles.line}>
            <AppText localized={label} oldColor="gray500" style={[styles.text, styles.label]} />
            <AppText rawText={value} oldColor="text900" style={[styles.text, styles.value]} />
          </View>
        ))}
      </ScrollView>
    </>
  );
}

interface OriginLinkProps {
  title: TranslationKey;
  name?: string | null;
  onPress: () => void;
}

/** Link to the composition or the artist, if the score has one. */
const OriginLink = ({ title, name, onPress }: OriginLinkProps) =>
  !!name && (
    <AppText oldColor="text900" style={styles.text}>
      {translate(title)}
      <AppText role="link" rawText={` ${name}`} oldColor="link" style={styles.text} onPress={onPress} />
    </AppText>
  );

/** Shows the first lines of the description, and all of it after a tap. */
function Description({ text }: { text: string }) {
  // Collapsed, the text gets a width to be cut at seven lines, capped like the content on a
  // tablet. Expanded, it gets null instead. Each tap switches between the two.
  const [isCollapsed, setIsCollapsed] = useState(true);
  const { width } = useWindowDimensions();
  return (
    <>
      <CommonTouchable onPress={() => setIsCollapsed(!isCollapsed)}>
        <TruncatedText
          text={text.replaceAll('\r\n', '\n')}
          width={isCollapsed ? Math.min(width, layout.maxWidthTabletContainer) : null}
          numberOfLines={7}
          textStyle={styles.text}
          badge={<AppText localized="view.all" oldColor="link" style={styles.text} />}
        />
      </CommonTouchable>
      <Divider style={styles.divider} />
    </>
  );
}

/**
 * Label and value share a row 2 to 5. In a window 390 wide, the padding leaves 350, so they get
 * 100 and 250. In one 320 wide, the label's share of 280 would be 80, so its minimum of 100
 * applies and the value gets 180.
 */
const styles = StyleSheet.create({
  content: {
    width: '100%',
    maxWidth: layout.maxWidthTabletContainer,
    alignSelf: 'center',
    paddingTop: 16,
    paddingHorizontal: 20,
  },
  stats: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 32 },
  stat: { alignItems: 'center' },
  divider: { marginHorizontal: 0 },
  text: { fontSize: 14, lineHeight: 20 },
  line: { flexDirection: 'row', marginVertical: 4 },
  // Wide enough for the longest words, even on a small phone.
  label: { flex: 2, minWidth: 100 },
  value: { flex: 5 },
});

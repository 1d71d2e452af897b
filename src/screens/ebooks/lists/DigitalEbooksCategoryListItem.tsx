/*
 * Draws one row of a songbook list: the cover, and beside it the title, an optional heart and the
 * tags. A tap opens the songbook and passes on the screen it was opened from. The heart depends on
 * a prop set by the list, not on the songbook.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Ebook } from '@/modules/ebooks/ebookRecord';
import type { ScreenName } from '@/modules/navigation/screenNames';
import { AppText, AssetIcon, CommonTouchable, ebooksLayout } from '@/ui';
import { DigitalEbookCoverView } from '../shared/DigitalEbookCoverView';
import { openEbook } from '../shared/openEbook';

interface Props {
  item: Ebook;
  originScreen: ScreenName;
  isInFavorites?: boolean;
}

/**
 * `memo` compares the props shallowly, so a row renders again for a new `item` object, but not for
 * one changed in place.
 */
export const DigitalEbooksCategoryListItem = memo(function DigitalEbooksCategoryListItem(props: Props) {
  const { item, originScreen, isInFavorites } = props;
  // Topics come first, so genres are cut first if the text exceeds two lines. The topic Classical
  // and the instrument Piano without a genre give `Classical · Piano`.
  const tagsText = [...item.topics, ...item.instruments, ...item.genres].join(' · ');
  return (
    <CommonTouchable testID="ebook-row" onPress={() => void openEbook(item, originScreen)} style={styles.row}>
      <DigitalEbookCoverView uri={item.image_cover_url} style={styles.cover} />
      <View style={styles.texts}>
        <View style={styles.title}>
          <AppText font="f17w450vf" numberOfLines={2} rawText={item.name} style={styles.name} />
          {isInFavorites && <AssetIcon type="ic_favorite_filled" width={20} height={20} />}
        </View>
        <AppText font="f13w400vf" brandColor="contentSecondary" numberOfLines={2} rawText={tagsText} />
      </View>
    </CommonTouchable>
  );
});

/**
 * The list computes its fixed item size from the same height, so a row must not grow with its
 * content.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 16, height: ebooksLayout.categoryItemHeight },
  cover: { flexShrink: 1, width: 132, height: ebooksLayout.categoryItemHeight },
  // On a very narrow screen, the cover shrinks instead.
  texts: { flex: 1, minWidth: 80, justifyContent: 'center', gap: 6 },
  title: { flexDirection: 'row', gap: 8 },
  name: { flex: 1 },
});

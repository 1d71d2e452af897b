/*
 * Shows the catalogue feed as a vertical scroll of titled shelves, one for each section that has
 * songbooks. The sections come from the store, so the parent passes no props and has to load them
 * first. "More" on a title opens the category screen with the section's `uri` as its `id`, while a
 * tap on a cover goes through `openEbook`.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { digitalEbooksStore } from '@/modules/ebooks/catalogue/digitalEbooksStore';
import { digitalEbookGenresInstruments, type Ebook } from '@/modules/ebooks/ebookRecord';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useValues } from '@/store';
import { AppText, CommonTouchable, ebooksLayout, layout, ListTitleWithMore } from '@/ui';
import { DigitalEbookCoverView } from '../shared/DigitalEbookCoverView';
import { EbookShelf } from '../shared/EbookShelf';
import { openEbook } from '../shared/openEbook';

/**
 * The shelf, the touchable and the cover style share this size, so a change here keeps them
 * aligned.
 */
const itemSize = { width: ebooksLayout.listItemWidth, height: ebooksLayout.listSectionHeight };

export function DigitalEbooksFeedListView() {
  const [sections] = useValues([digitalEbooksStore.props.getEbooks]);
  const { navigate } = useAppNavigation();
  // A length of 0 is falsy, so of three sections with 4, 0 and 2 songbooks the first and the last
  // remain, in their original order.
  const nonEmptySections = sections.filter(({ data }) => data.length);

  return (
    <ScrollView contentContainerStyle={styles.feed}>
      {nonEmptySections.map(({ uri, title, data }) => (
        <View key={uri} role="group" aria-label={title}>
          <ListTitleWithMore
            text={title}
            onMorePress={() => navigate(Screen.ebooksCategoryMain, { id: uri, title })}
            style={styles.title}
          />
          <EbookShelf
            ebooks={data}
            itemSize={itemSize}
            gap={12}
            renderEbook={(item) => <DigitalEbooksFeedListItem item={item} />}
          />
        </View>
      ))}
    </ScrollView>
  );
}

function DigitalEbooksFeedListItem({ item }: { item: Ebook }) {
  // Joins the tags into one line, such as "Piano · Rock". Without tags the text is an empty
  // string.
  const tagsText = digitalEbookGenresInstruments(item).join(' · ');
  return (
    <CommonTouchable testID="ebook-cover" onPress={() => void openEbook(item, Screen.ebooksMain)} style={itemSize}>
      <DigitalEbookCoverView uri={item.image_cover_url} style={styles.cover} />
      <AppText font="f15w450" numberOfLines={1} rawText={item.name} />
      <AppText font="f13w400vf" brandColor="contentSecondary" numberOfLines={1} rawText={tagsText} />
    </CommonTouchable>
  );
}

/**
 * The cover's 213 points and its margin of 8 take 221 of the item's height, and the two text lines
 * need the rest.
 */
const styles = StyleSheet.create({
  feed: { gap: 24, paddingBottom: 24 },
  title: { marginBottom: 12, paddingHorizontal: layout.baseMarginFromEdges },
  cover: { width: itemSize.width, height: 213, marginBottom: 8 },
});

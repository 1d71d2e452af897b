/*
 * Renders two info sheets, one for an artist and one for a composition. They load nothing
 * themselves: the info must be put into the settings state before a sheet opens. Both show website
 * links only together with a bio, but only the artist sheet says so if there is no bio. The
 * composition sheet can also lead on to the artist's screen.
 */
import { useState } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import { openLink } from '@/core';
import { getSettingsState } from '@/legacy/settings';
import { translate } from '@/locale';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { useValues } from '@/store';
import { colors, layout, styleConstants, TouchableElement } from '@/ui';

/**
 * The order matters, as the first key found in an address decides its name. An address with both
 * "facebook" and "youtube" in it is called "Facebook".
 */
const siteNames = Object.entries({
  instagram: 'Instagram',
  facebook: 'Facebook',
  bandcamp: 'Bandcamp',
  'music.apple.com': 'Apple Music',
  youtube: 'YouTube',
  spotify: 'Spotify',
});

/**
 * Searches the whole address, including its path, and respects case. If no key occurs in it, find
 * returns undefined and the text falls back to "Website".
 */
export const getWebsiteText = (url: string) => siteNames.find(([urlPart]) => url.includes(urlPart))?.[1] ?? 'Website';

const Link = ({ text, textStyle, onPress }: { text: string; textStyle: TextStyle; onPress: () => void }) => (
  <TouchableElement onPress={onPress} style={styles.link}>
    <Text style={textStyle}>{text}</Text>
  </TouchableElement>
);

/**
 * The address serves as the React key, so the list should hold each address once. If a link can't
 * be opened, the rejection is swallowed and the user stays on the sheet.
 */
const Websites = ({ urls, textStyle }: { urls: string[]; textStyle: TextStyle }) => (
  <View style={styles.websites}>
    {urls.map((url) => (
      <Link
        key={url}
        text={getWebsiteText(url)}
        textStyle={textStyle}
        onPress={() => void openLink(url).catch(() => {})}
      />
    ))}
  </View>
);

/**
 * The default object covers info that isn't set yet: bio is then undefined, and the sheet shows
 * the "no bio" text instead of failing on the destructuring.
 */
export function ArtistInfoContainer() {
  const [{ bio, websites } = {}] = useValues([(state) => getSettingsState(state).artistInfo]);
  // Starts collapsed at three lines. Pressing "Read more" removes the limit and the link itself,
  // so a bio can't be collapsed again until the sheet is mounted anew.
  const [isBioExpanded, setIsBioExpanded] = useState(false);
  return (
    <View style={styles.sheet}>
      <Text role="heading" style={artistStyles.title}>
        {translate('artists.artist_info')}
      </Text>
      {bio ? (
        <>
          <Text style={artistStyles.subtitle}>{translate('artists.bio')}</Text>
          <Text numberOfLines={isBioExpanded ? undefined : 3} style={styles.body}>
            {bio}
          </Text>
          {!isBioExpanded && (
            <Link
              text={translate('artists.read_more')}
              textStyle={artistStyles.link}
              onPress={() => setIsBioExpanded(true)}
            />
          )}
          {!!websites?.length && (
            <>
              <Text style={artistStyles.subtitle}>{translate('artists.links')}</Text>
              <Websites urls={websites} textStyle={artistStyles.link} />
            </>
          )}
        </>
      ) : (
        <Text style={styles.body}>{translate('artists.no_bio')}</Text>
      )}
    </View>
  );
}

export function CompositionInfoContainer({ onClose }: { onClose: () => void }) {
  const [{ name, artist, bio, websites } = {}] = useValues([(state) => getSettingsState(state).compositionInfo]);
  const [isBioExpanded, setIsBioExpanded] = useState(false);

  // Closes the sheet before it opens the artist's screen. The link that calls this is only
  // rendered if there is an artist, so the optional chaining just satisfies the type.
  function openArtist() {
    onClose();
    NavigationService.navigate(Screen.artist, { artistId: artist?.id });
  }

  // The name and the artist don't depend on the bio, so they appear without one. The non-breaking
  // space keeps a gap between "by" and the link, which are separate text elements.
  return (
    <View style={styles.sheet}>
      <Text role="heading" style={compositionStyles.title}>
        {translate('artists.composition_info')}
      </Text>
      <Text style={styles.body}>{name}</Text>
      {artist && (
        <View style={styles.byLine}>
          <Text style={styles.body}>{`${translate('artists.by')}\u00a0`}</Text>
          <Link text={artist.name} textStyle={compositionStyles.link} onPress={openArtist} />
        </View>
      )}
      {!!bio && (
        <>
          <Text style={compositionStyles.subtitle}>{translate('artists.bio')}</Text>
          <Text style={styles.body}>{bio}</Text>
          {!isBioExpanded && (
            <Link
              text={translate('artists.read_more')}
              textStyle={compositionStyles.link}
              onPress={() => setIsBioExpanded(true)}
            />
          )}
          {!!websites?.length && (
            <>
              <View style={styles.separator} />
              <Websites urls={websites} textStyle={compositionStyles.link} />
            </>
          )}
        </>
      )}
    </View>
  );
}

const textColor = styleConstants.COLOR_GREY_900;
const artistStyles = StyleSheet.create({
  title: { fontSize: 20, lineHeight: 28, fontWeight: '600', color: colors.text900 },
  subtitle: { marginTop: 8, fontSize: 16, lineHeight: 24, fontWeight: '500', color: colors.text900 },
  link: { fontSize: 14, lineHeight: 20, color: colors.blue600 },
});
/**
 * The two sheets differ in their headings and links, and share the layout styles below.
 */
const compositionStyles = StyleSheet.create({
  title: { fontSize: 22, fontWeight: '500', color: textColor },
  subtitle: { marginTop: 8, fontSize: 16, fontWeight: '500', color: textColor },
  link: { fontSize: 16, color: '#1F73BD' },
});
/**
 * The sheet fills a phone's width, and on wider screens it stops at maxWidth and is centred. The
 * shrinking link lets a long name wrap within its row.
 */
const styles = StyleSheet.create({
  sheet: { alignSelf: 'center', gap: 8, width: '100%', maxWidth: layout.maxTabletWidth, paddingHorizontal: 20 },
  body: { fontSize: 16, lineHeight: 22, color: textColor },
  byLine: { flexDirection: 'row', alignItems: 'center' },
  link: { flexShrink: 1, alignSelf: 'flex-start', paddingVertical: 4 },
  websites: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 20 },
  separator: { height: StyleSheet.hairlineWidth, marginVertical: 8, backgroundColor: colors.gray200 },
});

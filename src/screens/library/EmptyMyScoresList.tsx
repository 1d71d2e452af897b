/*
 * Shown when the list of the user's own scores has no rows. During a search, that only means that
 * nothing matched, so a short message is enough. Otherwise, the user is told about the list and
 * gets links to the website and the editor.
 */
import { StyleSheet, View } from 'react-native';
import { openLink, buildTimeConfig } from '@/core';
import { translate } from '@/locale';
import { EmptyList, layout, LinkButton, NoMatches } from '@/ui';

export const EmptyMyScoresList = ({ isSearching }: { isSearching: boolean }) =>
  isSearching ? (
    <NoMatches />
  ) : (
    <View style={styles.content}>
      <EmptyList
        icon="emptyMyScores"
        heading={translate('library.my_scores.title')}
        subscription={translate('library.my_scores.desc')}
      />
      <LinkButton
        text={translate('library.my_scores.site_link')}
        underline
        onPress={() => void openLink(buildTimeConfig.webHost)}
      />
      <LinkButton
        text={translate('library.my_scores.editor_link')}
        underline
        onPress={() => void openLink(buildTimeConfig.editorSite)}
      />
    </View>
  );

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: layout.marginMd, paddingHorizontal: layout.baseMarginFromEdges },
});

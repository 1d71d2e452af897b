/*
 * Message for an empty songbook, with a button that picks a score file and a link to the editor.
 * The description depends on the platform, as Android has a text of its own.
 */
import { RefreshControl, StyleSheet, View } from 'react-native';
import { openLink, platform, buildTimeConfig } from '@/core';
import { translate } from '@/locale';
import { pickAndOpenScoreFile } from '@/modules/score/fileManagerThunks';
import { EmptyList, images, LinkButton, ThemedButton } from '@/ui';
import { EmptyStateContainer } from './EmptyStateContainer';

/** Shown if the songbook is empty. Pulling it down looks for score files on the device, as in the full list. */
export function EmptySongBookList({ onRefresh }: { onRefresh: () => void }) {
  // The refresh control is passed on to the container's scroll view. Because refreshing stays
  // false, the spinner goes away right after the pull, and this component shows no progress of the
  // search for files.
  return (
    <EmptyStateContainer refreshControl={<RefreshControl refreshing={false} onRefresh={onRefresh} />}>
      <EmptyList
        icon="songBookIcon"
        heading={translate('library.songbook.title')}
        subscription={translate(platform.isAndroid ? 'library.songbook.desc_android' : 'library.songbook.desc')}
      />
      <ThemedButton
        text={translate('library.songbook.upload_btn_title')}
        scheme="commonWithBorder"
        iconSource={images.plusMd}
        padding20
        style={styles.button}
        onPress={pickAndOpenScoreFile}
      />
      <View style={styles.bottom}>
        <LinkButton
          text={translate('library.songbook.editor_link')}
          onPress={() => void openLink(buildTimeConfig.editorSite)}
        />
      </View>
    </EmptyStateContainer>
  );
}

const styles = StyleSheet.create({
  button: { borderWidth: 1 },
  bottom: { marginTop: 72 },
});

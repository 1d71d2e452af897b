import { Linking, StyleSheet, View } from 'react-native';
import { platform, settings } from '@/core';
import { strings } from '@/locale';
import { chooseScoreFile } from '@/modules/navigation/fileManagerThunks';
import { useActions } from '@/store';
import { EmptyList, images, layout, LinkButton, SchemeButton } from '@/ui';

async function openEditorSite() {
  if (await Linking.canOpenURL(settings.editorSite)) await Linking.openURL(settings.editorSite);
}

export function EmptySongBookList() {
  const { choose } = useActions({ choose: chooseScoreFile });
  return (
    <View style={styles.content}>
      <EmptyList
        icon="songBookIcon"
        heading={strings('library.songbook.title')}
        subscription={strings(platform.isAndroid ? 'library.songbook.desc_android' : 'library.songbook.desc')}
      />
      <SchemeButton
        text={strings('library.songbook.upload_btn_title')}
        scheme="commonWithBorder"
        iconSource={images.plusMd}
        padding20
        style={styles.button}
        onPress={choose}
      />
      <View style={styles.bottom}>
        <LinkButton text={strings('library.songbook.editor_link')} onPress={() => void openEditorSite()} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', paddingHorizontal: layout.baseMarginFromEdges },
  button: { borderWidth: 1 },
  bottom: { marginTop: 72, marginBottom: 24 },
});

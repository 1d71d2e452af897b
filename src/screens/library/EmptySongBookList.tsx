import { StyleSheet, View } from 'react-native';
import { openLink, platform, settings } from '@/core';
import { translate } from '@/locale';
import { chooseScoreFile } from '@/modules/score/fileManagerThunks';
import { useActions } from '@/store';
import { EmptyList, images, layout, LinkButton, SchemeButton } from '@/ui';

export function EmptySongBookList() {
  const { choose } = useActions({ choose: chooseScoreFile });
  return (
    <View style={styles.content}>
      <EmptyList
        icon="songBookIcon"
        heading={translate('library.songbook.title')}
        subscription={translate(platform.isAndroid ? 'library.songbook.desc_android' : 'library.songbook.desc')}
      />
      <SchemeButton
        text={translate('library.songbook.upload_btn_title')}
        scheme="commonWithBorder"
        iconSource={images.plusMd}
        padding20
        style={styles.button}
        onPress={choose}
      />
      <View style={styles.bottom}>
        <LinkButton
          text={translate('library.songbook.editor_link')}
          onPress={() => void openLink(settings.editorSite)}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', paddingHorizontal: layout.baseMarginFromEdges },
  button: { borderWidth: 1 },
  bottom: { marginTop: 72, marginBottom: 24 },
});

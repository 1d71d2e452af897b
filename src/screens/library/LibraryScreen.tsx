/*
 * A reduced library page with one row, which opens the songbook, and a message below it. The row
 * gets no count, so it shows no number.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { ComingMessage } from '@/screens/coming/ComingScreen';
import { colors, layout, ListTitle } from '@/ui';
import { LibraryListElement } from './LibraryListElement';

/** So far the way to the scores that are kept on the device. */
export function LibraryScreen() {
  useNavHeader(undefined, true);
  const { navigate } = useAppNavigation();
  // The side padding belongs to the inner list and not to the screen, so the message below can use
  // the full width. The screen itself fills the window and sets the background.
  return (
    <View style={styles.screen}>
      <View style={styles.list}>
        <ListTitle text={translate('library.available_offline')} style={styles.title} />
        <LibraryListElement
          icon="songBookIcon"
          title={translate('library.songbook_title')}
          text={translate('library.songbook_desc')}
          onPress={() => navigate(Screen.songBook)}
        />
      </View>
      <ComingMessage />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.white },
  list: { paddingHorizontal: layout.baseMarginFromEdges },
  title: { marginTop: layout.marginMd, marginBottom: layout.marginSm },
});

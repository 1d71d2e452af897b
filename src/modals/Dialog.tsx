/*
 * Renders title, message, icon and buttons from the store in a card. Closing by the card's own
 * `onClose` only sets the status to false. A button runs just its own function, so control goes
 * back to whichever feature filled the dialog.
 */
import { Image, StyleSheet, Text, View } from 'react-native';
import { platform } from '@/core';
import {
  changeDialogStatus,
  getDialogButtons,
  getDialogIcon,
  getDialogMessage,
  getDialogStatus,
  getDialogTitle,
} from '@/legacy/modal';
import { useActions, useValues } from '@/store';
import { CardModal, colors, TouchableElement } from '@/ui';

/** The app-wide dialog, whose content is in the store. The functions of its buttons must close it themselves. */
export function Dialog() {
  // The names must stand in the same order as the selectors.
  const [isVisible, title, message, icon, buttons] = useValues([
    getDialogStatus,
    getDialogTitle,
    getDialogMessage,
    getDialogIcon,
    getDialogButtons,
  ]);
  // Given to the card only; the buttons don't get it.
  const { closeModal } = useActions({ closeModal: () => changeDialogStatus(false) });
  return (
    <CardModal label={title ?? ''} isVisible={isVisible} onClose={closeModal} style={styles.box}>
      {!!icon && <Image source={{ uri: icon }} resizeMode="contain" style={styles.icon} />}
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {!!message && <Text style={styles.message}>{message}</Text>}
      <View style={styles.buttons}>
        {buttons.map((button) => (
          <DialogButtonElement key={button.title} title={button.title} onPress={() => button.function()} />
        ))}
      </View>
    </CardModal>
  );
}

/**
 * The caller wraps `button.function()` in an arrow function, so it gets no press event as an
 * argument. Titles serve as React keys there, so those of one dialog must differ. Off iOS the
 * style is `false`, which React Native ignores.
 */
const DialogButtonElement = ({ title, onPress }: { title: string; onPress: () => void }) => (
  <TouchableElement onPress={onPress} style={platform.isIos && styles.iosCell}>
    <Text style={styles.buttonText}>{title}</Text>
  </TouchableElement>
);

/**
 * The icon needs a height here, because an image loaded from a URI has no size of its own.
 */
const styles = StyleSheet.create({
  box: { padding: 24 },
  icon: { height: 80, marginTop: 30, marginHorizontal: 24 },
  title: { marginBottom: 16, color: colors.deepBlue, fontSize: 20, fontWeight: '500', lineHeight: 24 },
  message: { marginBottom: 16, color: colors.text, fontSize: 16, lineHeight: 21 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 16, marginTop: 16 },
  iosCell: { justifyContent: 'center', height: 52 },
  buttonText: { color: colors.link, fontSize: 16, lineHeight: 20, textAlign: 'center' },
});

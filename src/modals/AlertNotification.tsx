/*
 * Shows the toast that the store holds and removes it by setting it to null. The timer, the
 * default button and a replacement by another toast all go through that same `close`, so the store
 * never keeps a toast that one of them has ended.
 */
import { StyleSheet, View } from 'react-native';
import { platform, useTimeout } from '@/core';
import { type AlertNotification as Toast, changeAlertNotification, getAlertNotification } from '@/legacy/notifications';
import { translate } from '@/locale';
import { useActions, useValues } from '@/store';
import { colors, layout, TertiaryButton, ToastLayer, ToastTexts } from '@/ui';

/** The legacy toast, whose content is in the store. For new code, use `showAlertNotification`. */
export function AlertNotification() {
  const [toast] = useValues([getAlertNotification]);
  return toast && (toast.title || toast.text) ? <ToastView {...toast} /> : null;
}

function ToastView({ title, text, actionTitle, actionAlert, expiresIn, position }: Toast) {
  const { close } = useActions({ close: () => changeAlertNotification(null) });
  // Without `expiresIn`, or with 0, the timer is off. Such a toast gets a button even if it has no
  // action, since it wouldn't end by itself; one with 3000 and no action has no button.
  useTimeout(close, expiresIn ?? 0, !!expiresIn);

  return (
    <ToastLayer position={position} onReplaced={close}>
      <View role="alert" style={styles.toast}>
        <View style={styles.texts}>
          <ToastTexts title={title} text={text} />
        </View>
        {(actionAlert || !expiresIn) && (
          <TertiaryButton
            text={actionTitle || translate('actions.okay').toLocaleUpperCase()}
            onPress={actionAlert ?? close}
            textStyle={styles.buttonText}
          />
        )}
      </View>
    </ToastLayer>
  );
}

const styles = StyleSheet.create({
  toast: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: platform.isTablet ? 360 : '100%',
    paddingVertical: layout.marginXm,
    paddingHorizontal: layout.marginMd,
    borderRadius: 8,
    backgroundColor: colors.text900,
  },
  texts: { flexShrink: 1, marginEnd: layout.marginSm },
  buttonText: { color: colors.white },
});

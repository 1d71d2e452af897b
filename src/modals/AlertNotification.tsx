import { StyleSheet, View } from 'react-native';
import { platform, useTimeout } from '@/core';
import { type AlertNotification as Toast, changeAlertNotification, getAlertNotification } from '@/legacy/notifications';
import { translate } from '@/locale';
import { useActions, useValues } from '@/store';
import { colors, layout, TertiaryButton, ToastTexts, useAppSafeArea } from '@/ui';

/** The older toast, which waits in the store. Newer ones come by `showAlertNotification`. */
export function AlertNotification() {
  const [toast] = useValues([getAlertNotification]);
  return toast && (toast.title || toast.text) ? <ToastView {...toast} /> : null;
}

function ToastView({ title, text, actionTitle, actionAlert, expiresIn }: Toast) {
  const { close } = useActions({ close: () => changeAlertNotification(null) });
  const { bottom } = useAppSafeArea();
  useTimeout(close, expiresIn ?? 0, !!expiresIn);

  return (
    <View style={[styles.layer, { bottom: bottom + (platform.isTablet ? layout.marginXl : layout.marginSm) }]}>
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
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    pointerEvents: 'box-none',
    position: 'absolute',
    left: layout.marginSm,
    right: layout.marginSm,
    zIndex: 1000,
    alignItems: 'center',
  },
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

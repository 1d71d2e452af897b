/*
 * Shows one toast at a time and takes it away again. `showAlertNotification` passes a toast to the
 * handler set here, which stores it with a higher count, and the count as key mounts a fresh layer
 * and timer. A toast closes when its time is up, when it's tapped outside the action button, or
 * when `ToastLayer` reports another one.
 */
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { platform, useTimeout } from '@/core';
import { getCurrentLocaleCode, translate } from '@/locale';
import { TertiaryButton } from '../buttons/TertiaryButton';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';
import { setToastHandler, type Toast } from './showAlertNotification';
import { ToastLayer } from './ToastLayer';
import { ToastTexts } from './ToastTexts';

const defaultLifetime = 3000;

/** Renders the toasts of `showAlertNotification`. Mounted once, above all screens. */
export function NewAlertNotifications() {
  const [{ toast, count }, setToastState] = useState<{ toast?: Toast; count: number }>({ count: 0 });
  // The count is the toast's key, so that its timer restarts if the same toast is shown again.
  useEffect(
    () =>
      setToastHandler((nextToast) => setToastState((previous) => ({ toast: nextToast, count: previous.count + 1 }))),
    [],
  );

  if (!toast) return null;
  // Drops the toast but keeps the count. After toast 3 is closed, the next one gets key 4, not a
  // key that was used before.
  const close = () => setToastState({ count });
  return (
    <ToastLayer key={count} position={toast.position} onReplaced={close}>
      <ToastView toast={toast} onClose={close} />
    </ToastLayer>
  );
}

function ToastView({ toast, onClose }: { toast: Toast; onClose: () => void }) {
  // The default applies only if `expiresIn` is undefined, so an explicit 0 stays 0 and turns the
  // timer off below.
  const { title, text, action, actionTitle, expiresIn = defaultLifetime } = toast;
  useTimeout(onClose, expiresIn, !action && !!expiresIn);
  // The order of the children matters. The close button fills the toast and comes after the texts,
  // which let touches through to it, but before the action button, which therefore stays on top
  // and gets its own taps.
  return (
    <View role="alert" style={styles.toast}>
      <View style={styles.texts}>
        <ToastTexts title={title} text={text} />
      </View>
      <Pressable
        role="button"
        aria-label={translate('actions.close')}
        onPress={onClose}
        style={StyleSheet.absoluteFill}
      />
      {action && (
        <TertiaryButton
          text={actionTitle || translate('actions.okay').toLocaleUpperCase(getCurrentLocaleCode())}
          onPress={action}
          textStyle={styles.actionText}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  toast: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    maxWidth: platform.isTablet ? 360 : undefined,
    paddingVertical: layout.marginXm,
    paddingHorizontal: layout.marginMd,
    borderRadius: layout.marginSm,
    backgroundColor: colors.text900,
  },
  texts: { pointerEvents: 'none', flex: 1, marginEnd: layout.marginSm },
  actionText: { color: colors.white },
});

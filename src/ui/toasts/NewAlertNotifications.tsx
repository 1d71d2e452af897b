import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { platform, useTimeout } from '@/core';
import { getCurrentLocaleCode, translate } from '@/locale';
import { TertiaryButton } from '../buttons/TertiaryButton';
import { layout } from '../layout/layout';
import { useAppSafeArea } from '../layout/safeArea';
import { colors } from '../tokens/colors';
import { styleConstants } from '../tokens/styleConstants';
import { setNotificationHost, type Toast } from './showAlertNotification';
import { ToastTexts } from './ToastTexts';

const defaultLifetime = 3000;
const edgeOffset = platform.isTablet ? styleConstants.MARGIN_XL : styleConstants.MARGIN_SM;

/** Shows the toasts of the whole app; mounted once, above the screens. */
export function NewAlertNotifications() {
  const [{ toast, count }, setShown] = useState<{ toast?: Toast; count: number }>({ count: 0 });
  const insets = useAppSafeArea();
  // Counted, so that the same toast shown again starts its time anew.
  useEffect(() => setNotificationHost((next) => setShown((last) => ({ toast: next, count: last.count + 1 }))), []);

  if (!toast) return null;
  const place = toast.position === 'top' ? { top: insets.top + edgeOffset } : { bottom: insets.bottom + edgeOffset };
  return (
    <View style={[styles.layer, place]}>
      <ToastView key={count} toast={toast} onClose={() => setShown({ count })} />
    </View>
  );
}

function ToastView({ toast, onClose }: { toast: Toast; onClose: () => void }) {
  const { title, text, action, actionTitle, expiresIn = defaultLifetime } = toast;
  useTimeout(onClose, expiresIn, !action && !!expiresIn);
  return (
    <View role="alert" style={styles.toast}>
      <Pressable
        role="button"
        aria-label={translate('actions.close')}
        onPress={onClose}
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.texts}>
        <ToastTexts title={title} text={text} />
      </View>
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
  layer: {
    pointerEvents: 'box-none',
    position: 'absolute',
    left: 0,
    right: 0,
    zIndex: 1000,
    alignItems: 'center',
    marginHorizontal: layout.marginSm,
  },
  toast: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    maxWidth: platform.isTablet ? 360 : undefined,
    paddingVertical: styleConstants.MARGIN_XM,
    paddingHorizontal: styleConstants.MARGIN_MD,
    borderRadius: layout.marginSm,
    backgroundColor: colors.text900,
  },
  texts: { pointerEvents: 'none', flex: 1, marginEnd: styleConstants.MARGIN_SM },
  actionText: { color: colors.white },
});

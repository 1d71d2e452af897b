import { Alert } from 'react-native';
import { translate } from '@/locale';

/** Asks before something that can't be taken back, or that changes much at once. */
export const askToConfirm = (title: string, message: string, onConfirm: () => void) =>
  Alert.alert(title, message, [
    { text: translate('search.submit_button'), onPress: onConfirm },
    { text: translate('search.cancel_button'), style: 'cancel' },
  ]);

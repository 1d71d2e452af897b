/*
 * Holds the style sheet that components share for common flex, width, padding and margin rules.
 * The sheet is built once at load, so its scaled sizes keep the device factor from that moment.
 */
import { StyleSheet } from 'react-native';
import { colors } from '../tokens/colors';
import { getResponsiveSizeExtended } from './responsiveSize';

/**
 * The number in a margin's name is the size before scaling: `mb8` gives 8 on a normal phone, 6.4
 * on a small one and 11.2 on a tablet.
 */
export const globalStyles = StyleSheet.create({
  flex1: { flex: 1 },
  flex1FullWidth: { flex: 1, width: '100%' },
  flex1FullWidthCenterPadding: {
    flex: 1,
    width: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    padding: getResponsiveSizeExtended(20),
  },
  flex1FullWidthRow: { flex: 1, width: '100%', flexDirection: 'row' },
  flex1FullWidthWhite: { flex: 1, width: '100%', backgroundColor: colors.white },
  fullWidth: { width: '100%' },
  zeroOpacity: { opacity: 0 },
  flexShrink: { flexShrink: 1 },
  brandStyleBorderRadius: { borderRadius: 2 },
  zeroHorizontalPadding: { paddingHorizontal: 0 },
  mr0: { marginRight: 0 },
  mb8: { marginBottom: getResponsiveSizeExtended(8) },
  mb12: { marginBottom: getResponsiveSizeExtended(12) },
  mb16: { marginBottom: getResponsiveSizeExtended(16) },
  mb24: { marginBottom: getResponsiveSizeExtended(24) },
});

import { StyleSheet, View } from 'react-native';
import { AssetIcon, type AssetIconName, brandColors } from '@/ui';

/** A hub's sign on its disc. Without a sign the place stays empty. */
export const HubIcon = ({ icon, size = 48 }: { icon?: AssetIconName; size?: number }) => (
  <View style={[icon && styles.disc, { width: size, height: size, borderRadius: size / 2 }]}>
    {icon && <AssetIcon type={icon} tint={brandColors.accentBrand} width={size / 2} height={size / 2} />}
  </View>
);

const styles = StyleSheet.create({
  disc: { alignItems: 'center', justifyContent: 'center', backgroundColor: brandColors.additionalDefaultSubdued },
});

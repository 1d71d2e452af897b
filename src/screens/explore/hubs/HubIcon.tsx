import { StyleSheet, View } from 'react-native';
import { AssetIcon, type AssetIconName, brandColors } from '@/ui';

/** Icon of a hub on a round background. Without an icon, its space stays empty. */
export const HubIcon = ({ icon, size = 48 }: { icon?: AssetIconName; size?: number }) => (
  <View style={[icon && styles.disc, { width: size, height: size, borderRadius: size / 2 }]}>
    {icon && <AssetIcon type={icon} tint={brandColors.accentBrand} width={size / 2} height={size / 2} />}
  </View>
);

const styles = StyleSheet.create({
  disc: { alignItems: 'center', justifyContent: 'center', backgroundColor: brandColors.additionalDefaultSubdued },
});

import { Image, StyleSheet, Text, View } from 'react-native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { colors, IconDisc, images } from '@/ui';

export const NoComments = () => (
  <View style={styles.block}>
    <IconDisc size={104}>
      <Image source={images.commentMd} resizeMode="contain" style={styles.icon} />
    </IconDisc>
    <Text
      style={styles.text}
    >{`${translate('screen_comments.no_comments')}\n${translate('screen_comments.be_first')}`}</Text>
  </View>
);

const phoneMargin = platform.isAndroid ? 24 : '25%';

const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: 16, marginTop: platform.isTablet ? 12 : phoneMargin, paddingHorizontal: 20 },
  icon: { width: 64, height: 64 },
  text: { color: colors.text900, fontSize: 17, lineHeight: 22, textAlign: 'center' },
});

/*
 * Lays out a heading, a message, an optional picture and a row of buttons on a `CardModal`.
 * Everything is in one scroll view, so content higher than the card stays reachable, but the
 * buttons scroll along with it.
 */
import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, ScrollView, StyleSheet, Text, View } from 'react-native';
import { colors } from '../tokens/colors';
import { CardModal } from './CardModal';

interface Props {
  /**
   * The caller owns this state: `onClose` only reports the request, and the modal stays until this
   * becomes false.
   */
  isVisible: boolean;
  /** Called for a tap outside or the back button. */
  onClose: () => void;
  /**
   * Also the accessible name of the modal.
   */
  title: string;
  message: string;
  picture?: ImageSourcePropType;
  /** Buttons at the bottom. */
  children: ReactNode;
}

/** A modal that explains how to do something. */
export const HintModal = ({ isVisible, onClose, title, message, picture, children }: Props) => (
  <CardModal label={title} isVisible={isVisible} onClose={onClose} style={styles.card}>
    <ScrollView>
      <View style={styles.texts}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        <Text style={styles.message}>{message}</Text>
      </View>
      {picture && (
        <View style={styles.pictureBackground}>
          <Image source={picture} style={styles.picture} />
        </View>
      )}
      <View style={styles.buttons}>{children}</View>
    </ScrollView>
  </CardModal>
);

/**
 * The picture's height follows from its width: a 288 wide card leaves 288 - 48 = 240, which makes
 * it about 129 high.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 12 },
  texts: { paddingTop: 16, paddingBottom: 12, paddingHorizontal: 24 },
  title: { marginBottom: 12, color: colors.deepBlue, fontSize: 20, fontWeight: '500' },
  message: { color: colors.text, fontSize: 16, lineHeight: 21 },
  pictureBackground: { paddingTop: 16, paddingHorizontal: 24, backgroundColor: colors.lightBlue },
  picture: { alignSelf: 'center', width: '100%', maxWidth: 280, aspectRatio: 280 / 150 },
  buttons: { flexDirection: 'row', justifyContent: 'space-between', paddingVertical: 8, paddingHorizontal: 24 },
});

import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { type NavigationProp, type ParamListBase, useNavigation } from '@react-navigation/native';
import { brandColors } from '@/ui';
import { chooseStartNavigator } from './chooseStartNavigator';

/** Opens the app or a tour, as at startup. Replaces all screens, so that the user can't go back. */
export function StartScreen() {
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  useEffect(() => navigation.reset({ index: 0, routes: [{ name: chooseStartNavigator() }] }), [navigation]);
  return <View style={styles.splash} />;
}

const styles = StyleSheet.create({ splash: { flex: 1, backgroundColor: brandColors.splash } });

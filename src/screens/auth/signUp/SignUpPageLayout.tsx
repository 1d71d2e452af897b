import type { ReactNode } from 'react';
import { Keyboard, ScrollView, StatusBar, StyleSheet, View } from 'react-native';
import { useWindowDimensions } from '@/core';
import { colors, FormButton, KeyboardSpacer, layout, useAppSafeArea } from '@/ui';

interface Props {
  button: { label: string; onPress: () => void; disabled: boolean; isLoading: boolean };
  backgroundColor?: string;
  children: ReactNode;
}

/**
 * Layout of a sign-up screen: scrollable fields, and a button that stays at the bottom. Above a keyboard in landscape,
 * the button scrolls with the fields, because it would leave no room for them.
 */
export function SignUpPageLayout({ button, backgroundColor = colors.white, children }: Props) {
  const { bottom } = useAppSafeArea({ bottom: 16 });
  const isWindowLow = useWindowDimensions().height < 250;
  function submitWithoutKeyboard() {
    // Otherwise, an error below a field would be out of view.
    Keyboard.dismiss();
    button.onPress();
  }
  return (
    <View style={[styles.page, { backgroundColor }]}>
      <StatusBar barStyle="dark-content" />
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.column} contentContainerStyle={styles.content}>
        {children}
        {isWindowLow && <FormButton {...button} onPress={submitWithoutKeyboard} />}
      </ScrollView>
      {!isWindowLow && (
        <View style={[styles.column, styles.footer]}>
          <FormButton {...button} />
        </View>
      )}
      <KeyboardSpacer openedSpacing={8} defaultBottomSpacing={bottom} style={styles.spacer} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center' },
  column: { width: '100%', maxWidth: layout.maxWidthTabletContainer },
  content: { paddingHorizontal: 20, paddingVertical: 16 },
  footer: { paddingHorizontal: 20, paddingTop: 8 },
  spacer: { position: 'relative' },
});

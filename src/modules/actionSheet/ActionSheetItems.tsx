/*
 * Turns a list of mixed entries into the content of an action sheet. `ActionSheetItems` takes the
 * list from the store and hands it to `ActionSheetItemsView`, which can also be given a list
 * directly. The view picks a component for each entry: strings by their position, objects by their
 * `button`, `input` and `text` fields. Presses go straight to the entry's own `onPress`, and the
 * one state kept here is the text typed into an input.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { type ActionSheetField, type ActionSheetItem, getActionSheetModalItems } from '@/legacy/settings';
import { translate } from '@/locale';
import { useValues } from '@/store';
import { colors, FormButton, Input, layout } from '@/ui';
import { ActionSheetListItem } from './ActionSheetListItem';
import { actionSheetStyles } from './actionSheetStyles';

/** Renders the items of the app-wide action sheet, which are in the store. */
export function ActionSheetItems() {
  const [items] = useValues([getActionSheetModalItems]);
  // The store may hold something other than a list, and then nothing is rendered.
  return Array.isArray(items) ? <ActionSheetItemsView items={items} /> : null;
}

/** Renders a title, a description and the choices. A choice doesn't close the sheet: its `onPress` must do that. */
export const ActionSheetItemsView = ({ items }: { items: ActionSheetItem[] }) => (
  <View role="group" style={styles.list}>
    {items.map((item, index) => {
      // Skips `null` and empty strings, but the positions of the others stay the same. In `['',
      // 'Text']` there is no title, and "Text" is still the description.
      if (!item) return null;
      if (typeof item === 'string') {
        // A string is the title at index 0 and the description at index 1. At any later index it
        // is dropped.
        if (index === 0) return <ActionSheetTitle key="title" scoreTitle={item} />;
        return index === 1 ? <ActionSheetDescription key="description" scoreDesc={item} /> : null;
      }
      // The order of these checks decides: an item with both `button` and `input` becomes a
      // button. The texts serve as React keys, so they must differ within one sheet.
      if (item.button) return <ActionSheetButton key={item.text} label={item.text} onPress={item.onPress} />;
      if (item.input) return <ActionSheetInput key={item.text} item={item} />;
      return item.text ? <ActionSheetListItem key={item.text} {...item} /> : null;
    })}
  </View>
);

/**
 * Matches these English words anywhere in the title and respects case. "Done!" gets the large
 * style, "Done" without the exclamation mark the normal one.
 */
const largeTitlePattern = /Oops|Done!|What can|What email/;

const ActionSheetTitle = ({ scoreTitle }: { scoreTitle: string }) => {
  const isLarge = largeTitlePattern.test(scoreTitle);
  return (
    <Text role="heading" numberOfLines={1} style={[styles.text, isLarge ? styles.largeTitle : styles.title]}>
      {scoreTitle}
    </Text>
  );
};

const ActionSheetDescription = ({ scoreDesc }: { scoreDesc: string }) => (
  <Text numberOfLines={3} style={[styles.text, actionSheetStyles.description]}>
    {scoreDesc}
  </Text>
);

const ActionSheetButton = (props: { label: string; onPress?: () => void }) => (
  <FormButton {...props} style={styles.button} />
);

function ActionSheetInput({ item }: { item: ActionSheetField }) {
  // Lives as long as this input stays mounted under the same key, and is passed to `onPress` as
  // typed, so an untouched field gives an empty string.
  const [email, setEmail] = useState('');
  const placeholder = translate('help_center.step_second.placeholder');
  return (
    <>
      <Input
        isBottomSheetInput
        aria-label={placeholder}
        placeholder={placeholder}
        keyboardType="email-address"
        value={email}
        onChangeText={setEmail}
        style={styles.input}
      />
      <ActionSheetButton label={item.text} onPress={() => item.onPress(email)} />
    </>
  );
}

/**
 * `title` copies the shared style with `flatten`, which yields a plain object to spread.
 * `fontWeight` must come after the spread to win over the shared value.
 */
const styles = StyleSheet.create({
  list: { paddingBottom: 53 },
  text: { paddingHorizontal: 20, marginBottom: layout.marginXs },
  title: { ...StyleSheet.flatten(actionSheetStyles.title), fontWeight: 'bold' },
  largeTitle: { color: colors.text900, fontSize: 20, fontWeight: '600', lineHeight: 26 },
  button: { alignSelf: 'stretch', width: 'auto', marginTop: 28, marginHorizontal: layout.marginMd },
  input: {
    flex: 0,
    height: 44,
    marginTop: layout.marginMd,
    marginHorizontal: layout.marginMd,
    borderColor: colors.gray100,
    borderRadius: 8,
  },
});

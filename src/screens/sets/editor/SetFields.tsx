/*
 * Provides the input fields of the set editor and the starting values for them. The fields keep no
 * state: each one reports its own change, and the editor merges it and passes the new form back.
 */
import { StyleSheet, View } from 'react-native';
import type { ScoreSet } from '@/legacy/users';
import { translate } from '@/locale';
import { AppText } from '@/ui';
import { CheckboxWithTitle } from '../CheckboxWithTitle';
import { scoreSetStyles } from '../scoreSetStyles';
import { InputWithTitle } from './InputWithTitle';

/**
 * Derived from the function below, so a field added there becomes part of the type, too.
 */
export type SetForm = ReturnType<typeof getInitialSetForm>;

/**
 * Without a set, both texts are empty and the set is public. For an existing set, only an
 * is_private of 0 means public; 1 gives true.
 */
export const getInitialSetForm = (set?: ScoreSet) => ({
  title: set?.title ?? '',
  description: set?.description ?? '',
  isPrivate: !!set && set.is_private !== 0,
});

interface Props {
  edit: boolean;
  form: SetForm;
  /**
   * Receives just the field that changed, such as { title: "Jazz" }, so the receiver has to merge
   * it rather than replace the form.
   */
  onChange: (change: Partial<SetForm>) => void;
}

/**
 * edit changes only the heading. The title is a single line and takes the focus on opening, while
 * the description may have several lines.
 */
export const SetFields = ({ edit, form, onChange }: Props) => (
  <View style={styles.fields}>
    <AppText role="heading" localized={edit ? 'sets.edit_title' : 'sets.create_title'} style={scoreSetStyles.heading} />
    <InputWithTitle
      title={translate('sets.set_title')}
      placeholder={translate('sets.placeholder_title')}
      value={form.title}
      setValue={(title) => onChange({ title })}
      small
      autoFocus
    />
    <InputWithTitle
      title={translate('sets.set_description')}
      placeholder={translate('sets.placeholder_description')}
      value={form.description}
      setValue={(description) => onChange({ description })}
    />
    <CheckboxWithTitle
      title={translate('sets.private')}
      selected={form.isPrivate}
      onToggle={() => onChange({ isPrivate: !form.isPrivate })}
    />
  </View>
);

const styles = StyleSheet.create({ fields: { gap: 16, paddingVertical: 12 } });

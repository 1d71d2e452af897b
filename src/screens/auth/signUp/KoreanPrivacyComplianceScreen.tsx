/*
 * Last sign-up step where consents are needed: shows required and recommended consents with a box
 * that toggles them all. `useConsents` holds the selection, and the module's tables define the
 * items, their order and their names in events. Once all required ones are ticked, the account
 * from the auth store is created together with the answer to each consent.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { getCurrentLocale, translate, type TranslationKey } from '@/locale';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { useCreateAccount } from '@/modules/auth/useCreateAccount';
import { optionalPrivacyLink, requiredPrivacyLink, termsLink } from '@/modules/auth/webPages';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useValues } from '@/store';
import { AppText, colors, openInAppBrowser } from '@/ui';
import { CheckBlock } from './CheckBlock';
import { SignUpPageLayout } from './SignUpPageLayout';
import { useSetNavigationHeader } from './useSetNavigationHeader';

interface ConsentItem {
  /**
   * Identifies the consent in the selection, in events and in the account request, so it must be
   * unique across both lists.
   */
  type: number;
  /** Name of the consent in events. */
  name: string;
  label: TranslationKey;
  link?: { label: TranslationKey; url: string };
}

const detailsLabel = 'screen_new_account.see_details';

/**
 * The create button stays disabled until each entry here is ticked; adding one makes it mandatory.
 */
const requiredConsents: ConsentItem[] = [
  {
    type: 10,
    name: 'service',
    label: 'screen_new_account.terms_of_use_label',
    link: { label: 'screen_new_account.terms_of_use', url: termsLink },
  },
  {
    type: 11,
    name: 'personal_info',
    label: 'screen_new_account.privacy_policy_required',
    link: { label: detailsLabel, url: requiredPrivacyLink },
  },
  { type: 14, name: 'age', label: 'screen_new_account.age_confirm' },
];
/**
 * These don't block the button. The array order is the display order, so 13 appears above 12.
 */
const recommendedConsents: ConsentItem[] = [
  { type: 13, name: 'marketing', label: 'screen_new_account.receive_marketing' },
  {
    type: 12,
    name: 'opt_info',
    label: 'screen_new_account.privacy_policy_optional',
    link: { label: detailsLabel, url: optionalPrivacyLink },
  },
];

/**
 * Stands for the "agree to all" box. It must differ from the real types, and it is never stored in
 * the selection or sent with the account.
 */
const selectAllType = -1;
/**
 * The spread makes a new array, so sorting leaves the display order of both lists alone. The
 * result runs 10, 11, 12, 13, 14.
 */
const consentItems = [...requiredConsents, ...recommendedConsents].sort((a, b) => a.type - b.type);
const allTypes = consentItems.map(({ type }) => type);
/**
 * Includes the "agree to all" box, so that `reportToggle` finds a name for it as well.
 */
const nameByType = new Map([[selectAllType, 'all'], ...consentItems.map(({ type, name }) => [type, name] as const)]);

/**
 * The three parameters are parallel arrays with one entry each. `isSelected` is the state after
 * the press, and it picks the event.
 */
function reportToggle(type: number, isSelected: boolean) {
  const { LANDING_SIGN_UP_TERMS_SELECT_CLICK, LANDING_SIGN_UP_TERMS_UNSELECT_CLICK } = AnalyticsEvents;
  reportEvent(isSelected ? LANDING_SIGN_UP_TERMS_SELECT_CLICK : LANDING_SIGN_UP_TERMS_UNSELECT_CLICK, {
    'params.key': ['field_terms'],
    'params.value': [0],
    'params.str_value': [nameByType.get(type)],
  });
}

function useConsents() {
  // Contains real consent types only, in the order of ticking. Updates replace the array and never
  // modify it, which matters because `allTypes` itself can become the state.
  const [selectedTypes, setSelectedTypes] = useState<number[]>([]);
  // "Agree to all" is derived by comparing counts, so it can't disagree with the single boxes:
  // ticking the fifth consent ticks it too, and clearing one unticks it. This relies on the
  // selection having no duplicates.
  const isChecked = (type: number) =>
    type === selectAllType ? selectedTypes.length === allTypes.length : selectedTypes.includes(type);

  // With only 10 and 11 ticked, "agree to all" counts as unchecked, so a press selects all five. A
  // second press then clears everything. A single type is added only when absent, which keeps the
  // selection free of duplicates.
  function toggle(type: number) {
    const shouldSelect = !isChecked(type);
    reportToggle(type, shouldSelect);
    if (type === selectAllType) setSelectedTypes(shouldSelect ? allTypes : []);
    else
      setSelectedTypes(
        shouldSelect ? [...selectedTypes, type] : selectedTypes.filter((otherType) => otherType !== type),
      );
  }
  return { isChecked, toggle };
}

interface GroupProps {
  title: TranslationKey;
  items: ConsentItem[];
  consents: ReturnType<typeof useConsents>;
}

/**
 * Rounds the top of the first block and the bottom of the last, with separators only in between,
 * so that a group looks like one card. Upper-casing uses the app's locale because some languages
 * have their own rules, such as Turkish with its dotted capital İ.
 */
const ConsentGroup = ({ title, items, consents }: GroupProps) => (
  <>
    <AppText
      role="heading"
      oldColor="gray500"
      rawText={translate(title).toLocaleUpperCase(getCurrentLocale())}
      style={styles.title}
    />
    {items.map(({ type, label, link }, index) => (
      <CheckBlock
        key={type}
        type={type}
        label={translate(label)}
        checked={consents.isChecked(type)}
        onToggle={consents.toggle}
        externalLabel={link && translate(link.label)}
        onExternalPress={link && (() => void openInAppBrowser(link.url))}
        drawSeparator={index < items.length - 1}
        style={[index === 0 && styles.top, index === items.length - 1 && styles.bottom]}
      />
    ))}
  </>
);

export function KoreanPrivacyComplianceScreen() {
  useSetNavigationHeader(translate('screen_new_account.consent_screen_header'));
  // The sign-up data already holds the email, username and password that the earlier steps stored.
  const [isLoading, signUpData] = useValues([authStoreChunk.props.getIsLoginLoading, authStoreChunk.props.getSignUp]);
  const { onCreateAccountPress } = useCreateAccount();
  const consents = useConsents();

  function createAccount() {
    reportEvent(AnalyticsEvents.LANDING_SIGN_UP_CREATE_ACCOUNT_CLICK);
    // Sends an answer for each consent, including refused ones. With only the required boxes
    // ticked, types 10 to 14 get 1, 1, 0, 0, 1.
    onCreateAccountPress(
      signUpData,
      allTypes.map((type) => ({ type, value: consents.isChecked(type) ? 1 : 0 })),
    );
  }

  return (
    <SignUpPageLayout
      backgroundColor={colors.white100}
      button={{
        label: translate('screen_new_account.register_button_title'),
        onPress: createAccount,
        disabled: !requiredConsents.every(({ type }) => consents.isChecked(type)),
        isLoading,
      }}
    >
      <CheckBlock
        type={selectAllType}
        label={translate('screen_new_account.agree_to_all')}
        checked={consents.isChecked(selectAllType)}
        onToggle={consents.toggle}
        style={[styles.top, styles.bottom]}
      />
      <ConsentGroup title="screen_new_account.required" items={requiredConsents} consents={consents} />
      <ConsentGroup title="screen_new_account.recommended" items={recommendedConsents} consents={consents} />
    </SignUpPageLayout>
  );
}

const radius = 8;

const styles = StyleSheet.create({
  title: { fontSize: 13, marginTop: 24, marginBottom: 8, marginHorizontal: 20 },
  top: { borderTopLeftRadius: radius, borderTopRightRadius: radius },
  bottom: { borderBottomLeftRadius: radius, borderBottomRightRadius: radius },
});

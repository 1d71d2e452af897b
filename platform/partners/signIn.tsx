import { useState } from 'react';
import { createRecordedInterface } from '../deviceHooks';
import { Dialog, openDialog } from '../dialogs/dialog';
import { startParameters } from '../startParameters';
import { deviceStorage } from '../storage/storage';
import { getDeviceText } from '../texts';

type SignInProvider = 'google' | 'apple' | 'facebook';

interface Account {
  id: string;
  email?: string;
  name?: string;
}

/** Preset result for the next sign-in, which then shows no dialog. */
export type SignInOutcome = Account | 'cancel' | 'noEmail' | 'error';

const outcomes = new Map<SignInProvider, SignInOutcome>();
export const setNextSignInOutcome = (provider: SignInProvider, outcome: SignInOutcome) =>
  void outcomes.set(provider, outcome);

const titles = { google: 'Google', apple: 'Apple', facebook: 'Facebook' };

/**
 * Returns the storage key of the accounts that were used to sign in. They stay after a sign-out, so that users can
 * choose them again.
 */
const getAccountsKey = (provider: SignInProvider) => `accounts/${provider}`;
const getUsedAccounts = (provider: SignInProvider) => deviceStorage.get(getAccountsKey(provider), [] as Account[]);

function saveAccount(provider: SignInProvider, account: Account) {
  const otherAccounts = getUsedAccounts(provider).filter(({ id }) => id !== account.id);
  deviceStorage.set(getAccountsKey(provider), [account, ...otherAccounts]);
}

interface AccountDialogProps {
  provider: SignInProvider;
  onChoose: (account?: Account) => void;
}

const CancelButton = ({ onChoose }: Pick<AccountDialogProps, 'onChoose'>) => (
  <button type="button" data-style="cancel" data-testid="device-signin-cancel" onClick={() => onChoose()}>
    {getDeviceText('device.cancel')}
  </button>
);

function KnownAccounts({ provider, onChoose, onOther }: AccountDialogProps & { onOther: () => void }) {
  return (
    <div className="device-rows">
      {getUsedAccounts(provider).map((account) => (
        <button
          key={account.id}
          type="button"
          data-testid={`device-signin-${account.id}`}
          onClick={() => onChoose(account)}
        >
          {account.email ?? (account.name || getDeviceText('device.sign_in_unnamed'))}
        </button>
      ))}
      <button type="button" data-testid="device-signin-other" onClick={onOther}>
        {getDeviceText('device.sign_in_other')}
      </button>
      <CancelButton onChoose={onChoose} />
    </div>
  );
}

function NewAccount({ provider, onChoose }: AccountDialogProps) {
  const [name, setName] = useState('');
  const [email, setEmail] = useState('');

  function submitAccount(address?: string) {
    const usedAccount = getUsedAccounts(provider).find((account) => address && account.email === address);
    onChoose(usedAccount ?? { id: crypto.randomUUID(), email: address, name });
  }

  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        submitAccount(email);
      }}
    >
      <input
        aria-label={getDeviceText('device.name')}
        placeholder={getDeviceText('device.name')}
        autoComplete="name"
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
      <input
        required
        type="email"
        aria-label={getDeviceText('device.email')}
        placeholder={getDeviceText('device.email')}
        autoComplete="email"
        value={email}
        onChange={(event) => setEmail(event.target.value)}
      />
      <div className="device-buttons device-stacked">
        <button type="submit" data-testid="device-signin-new">
          {getDeviceText('device.sign_in_use')}
        </button>
        {provider === 'facebook' && (
          <button type="button" data-testid="device-signin-without-email" onClick={() => submitAccount()}>
            {getDeviceText('device.sign_in_without_email')}
          </button>
        )}
        <CancelButton onChoose={onChoose} />
      </div>
    </form>
  );
}

function AccountDialog({ provider, onChoose }: AccountDialogProps) {
  const [isAddingAccount, setAddingAccount] = useState(() => getUsedAccounts(provider).length === 0);
  return (
    <Dialog kind="signin" label={getDeviceText('device.sign_in_title')} onBack={() => onChoose()}>
      <h2>{getDeviceText('device.sign_in_title')}</h2>
      <p>{getDeviceText('device.sign_in_provider', { provider: titles[provider] })}</p>
      {isAddingAccount ? (
        <NewAccount provider={provider} onChoose={onChoose} />
      ) : (
        <KnownAccounts provider={provider} onChoose={onChoose} onOther={() => setAddingAccount(true)} />
      )}
    </Dialog>
  );
}

/** Resolves to the chosen account, or undefined if the user cancels. */
async function chooseAccount(provider: SignInProvider): Promise<Account | undefined> {
  const presetOutcome = outcomes.get(provider);
  outcomes.delete(provider);
  if (presetOutcome === 'cancel') return undefined;
  if (presetOutcome === 'error') throw new Error(`${titles[provider]} sign-in failed`);
  if (presetOutcome === 'noEmail') return { id: `${provider}-without-email` };
  const account =
    presetOutcome ??
    (await openDialog<Account | undefined>((close) => <AccountDialog provider={provider} onChoose={close} />));
  if (account) saveAccount(provider, account);
  return account;
}

/** Encodes an account as a token, from which the service reads it. */
function toToken({ id, email, name }: Account) {
  const bytes = new TextEncoder().encode(JSON.stringify({ id, email: email || undefined, name: name || undefined }));
  return btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '');
}

let googleToken = '';

export const GoogleSignin = createRecordedInterface('GoogleSignin', {
  configure: (_options?: object) => {},
  hasPlayServices: (_options?: object) => Promise.resolve(true),
  async signIn() {
    const account = await chooseAccount('google');
    if (!account) throw new Error('The user canceled the sign-in.');
    googleToken = toToken(account);
    return { user: account };
  },
  getTokens: () =>
    googleToken ? Promise.resolve({ accessToken: googleToken }) : Promise.reject(new Error('Nobody is signed in.')),
});

export const AppleAuth = {
  isSupported: startParameters.platform === 'ios',
  ...createRecordedInterface('AppleAuth', {
    async performRequest(_request: { requestedOperation: string; requestedScopes: string[] }) {
      const account = await chooseAccount('apple');
      if (!account) throw Object.assign(new Error('The user left the sign-in.'), { code: '1001' });
      return { identityToken: toToken(account) };
    },
  }),
};

let facebookToken: string | null = null;

export const FacebookLogin = createRecordedInterface('FacebookLogin', {
  logOut: () => void (facebookToken = null),
  async logInWithPermissions(permissions: string[]) {
    const account = await chooseAccount('facebook');
    if (!account) return { isCancelled: true, grantedPermissions: [] };
    facebookToken = toToken(account);
    return { isCancelled: false, grantedPermissions: permissions.filter((name) => name !== 'email' || account.email) };
  },
  getCurrentAccessToken: () => Promise.resolve(facebookToken === null ? null : { accessToken: facebookToken }),
});

import { changeAlertNotification } from '@/legacy/notifications';
import { translate } from '@/locale';
import { createModuleState, getPersistStorageUser, store, watchPerson } from '@/store';
import { isResponse, readErrorBody } from '../responses';

interface QuickChange {
  /**
   * What is changed, such as "course heart 301", the wider word first. Changes of the same thing go out in the order of
   * the presses.
   */
  key: string;
  to: boolean;
  /** Is called with the new state at once, and with the service's when the two differ in the end. */
  show: (isOn: boolean) => void;
  /** Fails, or answers false, when the service hasn't taken it. */
  send: (isOn: boolean) => Promise<unknown>;
  /** Does what the press did. Is offered when the change has been put back. */
  again: () => unknown;
  /** Where that is offered: at the top of a screen whose lower edge is a comment's field, else at the bottom. */
  offerAt?: 'top';
}

/** For the older way to the service, which would ask by itself whether to try again. */
export const quickChangeOptions = { askForRetry: false };

const offerTime = 8000;

/** In the service's own words, if it has any. */
async function offerAgain(failure: unknown, { again, offerAt }: Pick<QuickChange, 'again' | 'offerAt'>) {
  const isSameUser = watchPerson();
  const reason = isResponse(failure) ? (await readErrorBody(failure))?.error?.message : undefined;
  if (!isSameUser()) return;
  function accept() {
    store.dispatch(changeAlertNotification());
    again();
  }
  const title = reason || translate('alerts.something_went_wrong');
  store.dispatch(changeAlertNotification(title, '', translate('actions.try_again'), accept, offerTime, offerAt));
}

const changesOf = createModuleState('person', () => ({
  /** How often changes of each key have begun or ended. */
  turns: new Map<string, number>(),
  underWay: new Map<string, { confirmed: boolean; last?: Promise<boolean> }>(),
}));

const countTurn = (key: string) => changesOf.turns.set(key, (changesOf.turns.get(key) ?? 0) + 1);

/**
 * A heart or a like: it shows at once, and is put back when the request fails, which the user is told. Answers whether it
 * was taken.
 */
export async function quickChange({ key, to, show, send, ...offer }: QuickChange) {
  const { underWay } = changesOf;
  const isSameUser = watchPerson();
  const changes = underWay.get(key) ?? { confirmed: !to };
  underWay.set(key, changes);
  countTurn(key);
  show(to);

  let failure: unknown;
  const request = (changes.last ? changes.last.then(() => send(to)) : send(to)).then(
    (answer) => answer !== false,
    (error: unknown) => {
      failure = error;
      return false;
    },
  );
  changes.last = request;
  const isTaken = await request;
  if (!isSameUser()) return false;
  countTurn(key);
  if (isTaken) changes.confirmed = to;

  if (changes.last === request) {
    underWay.delete(key);
    if (changes.confirmed !== to) {
      show(changes.confirmed);
      void offerAgain(failure, offer);
    }
  }
  return isTaken;
}

/**
 * For what isn't a heart but is shown by the same reads, such as stars, or a heart that waits for a sign-in: they know of
 * it while it's under way.
 */
export async function trackChange<Answer>(key: string, change: Promise<Answer>): Promise<Answer> {
  const { underWay } = changesOf;
  const last = change.then(
    () => true,
    () => false,
  );
  underWay.set(key, { confirmed: false, last });
  countTurn(key);
  await last;
  countTurn(key);
  if (underWay.get(key)?.last === last) underWay.delete(key);
  return change;
}

/**
 * To be called before a read. What it gives back is called after it: when the reply may lack a change, or was for a guest
 * who has signed in meanwhile, it answers the end of all that is under way. `subject` is the beginning of the keys that
 * the reply tells of, in whole words.
 */
export function watchChanges(subject: string) {
  const isTold = ([key]: [string, unknown]) => `${key} `.startsWith(`${subject} `);
  const countTurns = () => [...changesOf.turns].filter(isTold).reduce((sum, [, turns]) => sum + turns, 0);
  const turns = countTurns();
  const user = getPersistStorageUser();
  return () => {
    const waiting = [...changesOf.underWay].filter(isTold).flatMap(([, { last }]) => last ?? []);
    const isWhole = countTurns() === turns && getPersistStorageUser() === user && waiting.length === 0;
    return isWhole ? undefined : Promise.all(waiting);
  };
}

/** Reads what has a heart or a like in it. An answer from before the last tap would take it back: it's asked for anew. */
export async function readWithChanges<Reply>(subject: string, request: () => Promise<Reply>): Promise<Reply> {
  const findChanges = watchChanges(subject);
  const reply = await request();
  const changes = findChanges();
  if (!changes) return reply;
  await changes;
  return readWithChanges(subject, request);
}

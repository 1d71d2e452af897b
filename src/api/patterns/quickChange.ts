import { createModuleState, watchPerson } from '@/store';

interface QuickChange {
  /** What is changed, such as "course heart 301". Changes of the same thing go out in the order of the presses. */
  key: string;
  to: boolean;
  /** Is called with the new state at once, and with the service's when the two differ in the end. */
  show: (isOn: boolean) => void;
  /** Answers whether the service took it; throwing is a no. */
  send: (isOn: boolean) => Promise<boolean>;
}

const changesOf = createModuleState('person', () => ({
  /** Grows when a change begins and when it ends. */
  count: 0,
  underWay: new Map<string, { confirmed: boolean; last?: Promise<boolean> }>(),
}));

/** A heart or a like: it shows at once, and is put back when the request fails. Answers whether it was taken. */
export async function quickChange({ key, to, show, send }: QuickChange) {
  const { underWay } = changesOf;
  const isSameUser = watchPerson();
  const changes = underWay.get(key) ?? { confirmed: !to };
  underWay.set(key, changes);
  changesOf.count++;
  show(to);

  const request = (changes.last ? changes.last.then(() => send(to)) : send(to)).catch(() => false);
  changes.last = request;
  const isTaken = await request;
  if (!isSameUser()) return false;
  changesOf.count++;
  if (isTaken) changes.confirmed = to;

  if (changes.last === request) {
    underWay.delete(key);
    if (changes.confirmed !== to) show(changes.confirmed);
  }
  return isTaken;
}

/** Reads what has a heart or a like in it. An answer from before the last tap would take it back: it's asked for anew. */
export async function readWithChanges<Reply>(request: () => Promise<Reply>): Promise<Reply> {
  const { count } = changesOf;
  const reply = await request();
  const waiting = [...changesOf.underWay.values()].flatMap(({ last }) => last ?? []);
  if (changesOf.count === count && waiting.length === 0) return reply;
  await Promise.all(waiting);
  return readWithChanges(request);
}

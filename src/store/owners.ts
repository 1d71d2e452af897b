/**
 * Whose a value is. The device's stays, whoever uses it. The person's leaves with them, and returns with them as far as
 * it is kept; what a guest has goes along into their account. What belongs to an open screen is kept nowhere.
 */
export type Owner = 'device' | 'person' | 'screen';

/** One for all values of a slice, or each by itself. */
export type Owners<State> = Owner | { readonly [Key in keyof State & string]: Owner };

export const getOwner = (owners: Owners<never>, key: string): Owner =>
  typeof owners === 'string' ? owners : (owners as Record<string, Owner>)[key]!;

/** What the next person finds: the device's values as they are, all others as they were at first. */
export function leaveToNext<State extends object>(state: State, fresh: State, owners: Owners<State>): State {
  if (typeof owners === 'string') return owners === 'device' ? state : fresh;
  const ofDevice = Object.entries(state).filter(([key]) => getOwner(owners, key) === 'device');
  return { ...fresh, ...Object.fromEntries(ofDevice) };
}

type Groups = { readonly [One in Owner]?: object };
type KeyOf<Group> = Group extends object ? keyof Group : never;

/** For a state that is put together from one group of values for each owner. */
export const ownersOf = <All extends Groups>(groups: All) =>
  Object.fromEntries(
    Object.entries(groups).flatMap(([owner, group]) => Object.keys(group).map((key) => [key, owner])),
  ) as Record<{ [One in keyof All]: KeyOf<All[One]> }[keyof All], Owner>;

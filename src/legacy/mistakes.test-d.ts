import { createLegacyReducer } from './legacyReducer';

const { action, createSetter } = createLegacyReducer(
  'screen',
  { searchText: '', ids: [] as number[] },
  {
    SEARCH: ['searchText'],
    CLEAR: () => ({ ids: [] }),
    REMOVE: ({ ids }, { id }: { id: number }) => ({ ids: ids.filter((otherId) => otherId !== id) }),
  },
);

/** Nothing here runs: the type check fails if one of these mistakes compiles, or if correct code doesn't. */
export const mistakes = [
  () => action('SEARCH', { searchText: 'bach' }),
  // @ts-expect-error a field that the slice lacks
  () => action('SEARCH', { serachText: 'bach' }),
  // @ts-expect-error a missing field
  () => action('SEARCH', {}),
  // @ts-expect-error an action that this slice doesn't handle
  () => action('SORT', { searchText: 'bach' }),
  () => action('CLEAR'),
  // @ts-expect-error a field for a handler that takes none
  () => action('CLEAR', { id: 5 }),
  () => action('REMOVE', { id: 5 }),
  // @ts-expect-error a field that the handler doesn't take
  () => action('REMOVE', { id: 5, di: 5 }),
  () => createSetter('SEARCH')('bach'),
  // @ts-expect-error a value of the wrong type
  () => createSetter('SEARCH')(5),
  // @ts-expect-error a setter for an action that doesn't only set a field
  () => createSetter('REMOVE')(5),
];

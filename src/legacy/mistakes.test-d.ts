import { createLegacyReducer } from './legacyReducer';

const { action } = createLegacyReducer(
  'screen',
  { searchText: '', ids: [] as number[] },
  {
    SEARCH: ['searchText'],
    CLEAR: () => ({ ids: [] }),
    REMOVE: ({ ids }, { id }: { id: number }) => ({ ids: ids.filter((other) => other !== id) }),
  },
);

/** Nothing here runs: the type check fails when one of these mistakes compiles, or when what is right doesn't. */
export const mistakes = [
  () => action('SEARCH', { searchText: 'bach' }),
  // @ts-expect-error a field that the slice lacks
  () => action('SEARCH', { serachText: 'bach' }),
  // @ts-expect-error a field is missing
  () => action('SEARCH', {}),
  // @ts-expect-error an action that this slice doesn't answer
  () => action('SORT', { searchText: 'bach' }),
  () => action('CLEAR'),
  // @ts-expect-error a field that the change doesn't read
  () => action('CLEAR', { id: 5 }),
  () => action('REMOVE', { id: 5 }),
  // @ts-expect-error a field beside those that the change reads
  () => action('REMOVE', { id: 5, di: 5 }),
];

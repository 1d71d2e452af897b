import type { Params } from '../http/params';
import type { Choice } from '../seed/choices';

/** A group of filters for a search. `fits` checks whether an entry matches the choice with this id. */
export type Facet<T> = { choices: Choice[]; fits: (entry: T, id: string) => boolean };

/** Finds the entries that match all facets. Within a facet, one of the selected choices is enough. */
export function filterByFacets<T>(entries: T[], facets: Record<string, Facet<T>>, params: Params) {
  const filters = Object.entries(facets).map(([name, { fits }]) => ({ name, fits, ids: params.list(name, 100) }));
  const filterEntries = (exceptFor?: string) =>
    entries.filter((entry) =>
      filters.every(({ name, fits, ids }) => name === exceptFor || !ids.length || ids.some((id) => fits(entry, id))),
    );
  return {
    results: filterEntries(),
    /** Returns a facet's choices and how many entries match each of them and the other facets. Headings get 0. */
    countChoices: (name: string) => {
      const { choices, fits } = facets[name]!;
      const candidates = filterEntries(name);
      return choices.map((choice) => ({
        ...choice,
        count: choice.parent_id === 0 ? 0 : candidates.filter((entry) => fits(entry, String(choice.id))).length,
      }));
    },
  };
}

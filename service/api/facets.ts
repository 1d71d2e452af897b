import type { Params } from '../http/params';
import type { Choice } from '../seed/choices';

/** A group of filters for a search. `matches` checks whether an entry matches the choice with this id. */
export type Facet<T> = { choices: Choice[]; matches: (entry: T, id: string) => boolean };

/** Finds the entries that match all facets. Within a facet, one of the selected choices is enough. */
export function filterByFacets<T>(entries: T[], facets: Record<string, Facet<T>>, params: Params) {
  const filters = Object.entries(facets).map(([name, { matches }]) => ({
    name,
    matches,
    ids: params.list(name, 100),
  }));
  const filterEntries = (ignoredFacet?: string) =>
    entries.filter((entry) =>
      filters.every(
        ({ name, matches, ids }) => name === ignoredFacet || !ids.length || ids.some((id) => matches(entry, id)),
      ),
    );
  return {
    results: filterEntries(),
    /** Returns a facet's choices and how many entries match each of them and the other facets. Headings get 0. */
    countChoices: (name: string) => {
      const { choices, matches } = facets[name]!;
      const candidates = filterEntries(name);
      return choices.map((choice) => ({
        ...choice,
        count: choice.parent_id === 0 ? 0 : candidates.filter((entry) => matches(entry, String(choice.id))).length,
      }));
    },
  };
}

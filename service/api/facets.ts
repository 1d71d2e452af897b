import type { Params } from '../http/params';
import type { Choice } from '../seed/choices';

/** A group of choices that a search can be filtered by, each with the condition for the entries that it finds. */
export type Facet<T> = (Choice & { matches: (entry: T) => boolean })[];

/** Finds the entries that match all facets. Within a facet, one of the selected choices is enough. */
export function filterByFacets<T>(entries: T[], facets: Record<string, Facet<T>>, params: Params) {
  const selections = Object.entries(facets).flatMap(([name, choices]) => {
    const ids = params.list(name, 100);
    return ids.length ? [{ name, choices: choices.filter(({ id }) => ids.includes(String(id))) }] : [];
  });
  const filterEntries = (ignoredFacet?: string) =>
    entries.filter((entry) =>
      selections.every(({ name, choices }) => name === ignoredFacet || choices.some(({ matches }) => matches(entry))),
    );
  return {
    results: filterEntries(),
    /** Returns a facet's choices and how many entries match each of them and the other facets. Headings get 0. */
    countChoices: (name: string) => {
      const candidates = filterEntries(name);
      return facets[name]!.map(({ matches, ...choice }) => ({
        ...choice,
        count: choice.parent_id === 0 ? 0 : candidates.filter(matches).length,
      }));
    },
  };
}

import type { Params } from '../http/params';
import type { Choice } from '../seed/choices';

/** A group that a search can filter by: its choices, and whether an entry fits one. */
export type Facet<T> = { choices: Choice[]; fits: (entry: T, id: string) => boolean };

/** Within a group any of the chosen ones will do; the groups all apply. */
export function filterByFacets<T>(entries: T[], facets: Record<string, Facet<T>>, params: Params) {
  const chosen = Object.entries(facets).map(([name, { fits }]) => ({ name, fits, ids: params.list(name, 100) }));
  const passing = (exceptFor?: string) =>
    entries.filter((entry) =>
      chosen.every(({ name, fits, ids }) => name === exceptFor || !ids.length || ids.some((id) => fits(entry, id))),
    );
  return {
    found: passing(),
    /** The choices of a group, with how many entries each would leave beside the other groups. Headings count nothing. */
    counted: (name: string) => {
      const { choices, fits } = facets[name]!;
      const others = passing(name);
      return choices.map((choice) => ({
        ...choice,
        count: choice.parent_id === 0 ? 0 : others.filter((entry) => fits(entry, String(choice.id))).length,
      }));
    },
  };
}

export type FilterGroupKey = 'quick' | 'instrument' | 'genre' | 'sort';
export type FilterId = string | number;

/** A filter or a sort option. Sort options have a `type` instead of `id`, `count` and `key_word`. */
export interface FilterEntry {
  id?: FilterId;
  type?: string;
  name?: string;
  count?: number;
  key_word?: string;
  selected?: boolean;
}

export type FilterGroups = Partial<Record<FilterGroupKey, FilterEntry[]>>;

export interface FilterModel {
  filters: FilterGroups;
  /** How to render each group: "button", "multiple" or "singular". */
  filter_types: Partial<Record<FilterGroupKey, string>>;
  total_count: number;
}

export interface FilterChange {
  type: FilterGroupKey;
  id: FilterId;
}

/** Query parameters for the selected filters: a single sort order, and a list of ids for every other group. */
export type FilterSelection = Record<string, FilterId | FilterId[]>;

export const getFilterId = (groupKey: string, entry: FilterEntry) => (groupKey === 'sort' ? entry.type : entry.id);

/** Returns the selected filters as query parameters, or undefined if there are none. */
export function gatherAllSelectedFilters(groups: FilterGroups = {}): FilterSelection | undefined {
  const selectedGroups = Object.entries(groups).flatMap(([groupKey, entries]) => {
    const ids = entries.filter(({ selected }) => selected).flatMap((entry) => getFilterId(groupKey, entry) ?? []);
    return ids.length ? [[groupKey, groupKey === 'sort' ? ids[0]! : ids] as const] : [];
  });
  return selectedGroups.length ? Object.fromEntries(selectedGroups) : undefined;
}

export const countSelectedFilters = (groups?: FilterGroups) =>
  Object.values(gatherAllSelectedFilters(groups) ?? {}).flat().length;

/** Applies the user's selection to the filters of a new reply, by setting `selected` in their entries. */
export function mergeFilters(groups: FilterGroups, selection: FilterSelection = {}) {
  for (const [groupKey, entries] of Object.entries(groups)) {
    if (!(groupKey in selection)) continue;
    const ids = [selection[groupKey]].flat();
    for (const entry of entries) entry.selected = ids.includes(getFilterId(groupKey, entry));
  }
}

/** Toggles a filter, or selects a sort option in place of the previous one. */
export const applyFilterChange = (entries: FilterEntry[], { type, id }: FilterChange) =>
  entries.map((entry) => {
    const isTarget = getFilterId(type, entry) === id;
    if (type === 'sort') return { ...entry, selected: isTarget };
    return isTarget ? { ...entry, selected: !entry.selected } : entry;
  });

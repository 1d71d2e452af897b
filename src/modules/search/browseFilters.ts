/** Converts the `filters` of a search reply to the groups of the filter sheet. */

import { convertObjectKeysToCamelCase } from './keyCases';
import type { FilterEntry, FilterGroup } from './searchStoreChunk';

type RoughList = Record<string, unknown>[];

export interface RoughFilters {
  parts?: unknown;
  parts_min?: unknown;
  parts_max?: unknown;
  instrument: RoughList;
  genres: RoughList;
  complexity: RoughList;
  instrumentation: RoughList;
  type: RoughList;
  recording_type: RoughList;
  musicxml_instruments: RoughList;
}

const convertEntries = (list: RoughList): FilterEntry[] => list.map(convertObjectKeysToCamelCase);

/** Throws if a list is missing. */
export const convertBrowseFiltersData = (rough: RoughFilters) => ({
  parts: rough.parts,
  instrument: convertEntries(rough.instrument),
  genres: convertEntries(rough.genres),
  complexity: convertEntries(rough.complexity),
  instrumentation: convertEntries(rough.instrumentation),
  type: convertEntries(rough.type),
  recordingType: convertEntries(rough.recording_type),
  partsMin: rough.parts_min,
  partsMax: rough.parts_max,
  musicxmlInstruments: convertEntries(
    rough.musicxml_instruments.map((item) => ({ ...item, name: item['musicxml_name'] })),
  ),
});

export type BrowseFilterKey = keyof ReturnType<typeof convertBrowseFiltersData> | 'license';

/**
 * Returns the entries without a `parentId`, and then the parents (`parentId` 0), sorted by id, with their children.
 * Drops children whose parent is missing.
 */
function nestEntries(entries: FilterEntry[]) {
  const standaloneEntries = entries.filter(({ parentId }) => parentId !== 0 && !parentId);
  const parentById = Object.fromEntries(
    entries.filter(({ parentId }) => parentId === 0).map((entry) => [entry.id, entry]),
  );
  const parentEntries = Object.values<FilterEntry>(parentById).map((parent) => {
    const items = entries.filter(({ parentId }) => parentId && String(parentId) === String(parent.id));
    if (!items.length) return { ...parent, count: parent.count || undefined };
    return { ...parent, items, count: parent.count || items.reduce((sum, { count }) => sum + (count ?? 0), 0) };
  });
  return [...standaloneEntries, ...parentEntries];
}

const licenses = Object.entries({
  to_modify_commercially: 'To modify commercially',
  to_use_commercially: 'To use commercially',
  to_share: 'To share',
  to_play: 'For personal use only',
}).map(([id, name]) => ({ id, segment: id, name }));

export function processBrowseFilters(filters: Record<string, unknown>): Record<string, FilterGroup> {
  return Object.fromEntries(
    Object.entries({ ...filters, license: licenses }).map(([filterKey, value]) => {
      const items = Array.isArray(value) ? nestEntries(value) : [value as FilterEntry];
      return [filterKey, { filterKey, items }];
    }),
  );
}

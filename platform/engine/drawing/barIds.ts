/** Converts the index of a bar to its id in the rendered score, and back. */

export const formatBarId = (index: number) => `bar${index}`;
export const parseBarId = (id: string) => Number(id.slice('bar'.length));

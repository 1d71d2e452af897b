/** The drawing calls bars by these. */

export const formatBarId = (index: number) => `bar${index}`;
export const parseBarId = (id: string) => Number(id.slice('bar'.length));

/** The drawing calls bars by these. */

export const barId = (index: number) => `bar${index}`;
export const barIndex = (id: string) => Number(id.slice('bar'.length));

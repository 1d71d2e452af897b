/** Movement in px before a press counts as a drag. Otherwise, buttons would ignore users whose hand isn't steady. */
export const dragThreshold = 10;

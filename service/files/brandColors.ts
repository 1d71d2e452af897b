/** Colors of web pages and pictures. The same as in `src/ui/tokens/palette.ts`, which the service can't import. */
export const brandColors = { violet: '#6B5DFE', ink: '#180036' };

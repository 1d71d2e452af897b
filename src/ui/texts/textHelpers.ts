/**
 * Changes the case of first letters only: `titleCase` turns "my oLD song" into "My OLD Song".
 */
export const capitalizeFirstLetter = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

export const textHelpers = {
  lowerizeFirstLetter: (text: string) => text.charAt(0).toLowerCase() + text.slice(1),
  titleCase: (text: string) => text.split(' ').map(capitalizeFirstLetter).join(' '),
};

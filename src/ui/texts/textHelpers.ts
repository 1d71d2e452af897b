const capitalize = (word: string) => word.charAt(0).toUpperCase() + word.slice(1);

export const textHelpers = {
  /** Each word begins with a capital; blanks stay as they are. */
  titleCase: (text: string) => text.split(' ').map(capitalize).join(' '),
};

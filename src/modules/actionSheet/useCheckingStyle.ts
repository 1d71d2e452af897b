import { actionSheetStyles } from './actionSheetStyles';

/** Returns the styles of a row, depending on its text: thanks are large, "Delete" and "Block" are red. */
export function useCheckingStyle(text = '') {
  const isThanks = text.includes('Thank');
  const isDangerous = text.includes('Delete') || text.includes('Block');
  const { bigItem, bigItemText, icon, item, itemText, itemTextRed, redIcon } = actionSheetStyles;
  return {
    itemStyle: isThanks ? bigItem : item,
    itemTextStyle: isDangerous ? itemTextRed : isThanks ? bigItemText : itemText,
    iconStyle: isDangerous ? redIcon : icon,
  };
}

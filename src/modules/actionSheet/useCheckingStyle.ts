import { actionSheetStyles } from './actionSheetStyles';

/** How a row looks follows from what it says: thanks are large, what takes something away is red. */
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

import { actionSheetStyles } from './actionSheetStyles';

/** Returns the styles of a row, depending on its text: "Thank" makes it large, "Delete" and "Block" make it red. */
export function useCheckingStyle(text = '') {
  const isThankYou = text.includes('Thank');
  const isDestructive = text.includes('Delete') || text.includes('Block');
  const { bigItem, bigItemText, icon, item, itemText, itemTextRed, redIcon } = actionSheetStyles;
  return {
    itemStyle: isThankYou ? bigItem : item,
    itemTextStyle: isDestructive ? itemTextRed : isThankYou ? bigItemText : itemText,
    iconStyle: isDestructive ? redIcon : icon,
  };
}

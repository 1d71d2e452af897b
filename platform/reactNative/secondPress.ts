/**
 * Returns true for the second press of a double click. If the first press has opened a sheet, the second one may land
 * beside the sheet, but must not close it.
 */
export const isSecondPress = ({ nativeEvent }: { nativeEvent: object }) => (nativeEvent as UIEvent).detail > 1;

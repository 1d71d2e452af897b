/**
 * Whoever presses a button twice in a row wants what the first press has opened. Here the second one lands beside that, and
 * mustn't close it.
 */
export const isSecondPress = ({ nativeEvent }: { nativeEvent: object }) => (nativeEvent as UIEvent).detail > 1;

import { colors } from '@/ui';

const createColorGetter = (paleColor: string) => (color: string, isBlocked?: boolean) =>
  isBlocked ? paleColor : color;

const colorGetters = {
  checkImage: createColorGetter(colors.grayDisabled),
  checkBG: createColorGetter('rgba(229, 231, 235, 0.4)'),
  checkText: createColorGetter(colors.text400),
};

/** Colors of scores that are blocked in the user's country. No list uses them today. */
export const useBlockedComponents = () => colorGetters;

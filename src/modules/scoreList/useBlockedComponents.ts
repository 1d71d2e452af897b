import { colors } from '@/ui';

const whenBlocked = (paleColor: string) => (color: string, isBlocked?: boolean) => (isBlocked ? paleColor : color);

const rules = {
  checkImage: whenBlocked(colors.grayDisabled),
  checkBG: whenBlocked('rgba(229, 231, 235, 0.4)'),
  checkText: whenBlocked(colors.text400),
};

/** Colors of scores that are blocked in the user's country. No list uses them today. */
export const useBlockedComponents = () => rules;

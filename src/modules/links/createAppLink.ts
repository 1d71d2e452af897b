import { translate } from '@/locale';
import { linksByScreen, linksByTab } from '@/modules/navigation/linkTargets';

const parameterPattern = /:\w+(\(.*\))?/;

/** Functions that create a path in the app, one for each kind of target that the attribution service reports. */
const CREATORS = new Map(
  Object.values({ ...linksByTab, ...linksByScreen }).map(({ sharedAs, path, defaultText }) => [
    sharedAs,
    // The target comes from outside. Encode it, so that it can't change the rest of the path.
    (target?: string) =>
      path.replace(parameterPattern, () => encodeURIComponent(target || (defaultText ? translate(defaultText) : ''))),
  ]),
);

/** Converts a target from the attribution service to a link of the app, or to undefined if its kind is unknown. */
export function createAppLink(targetType?: string, target?: string) {
  const createPath = targetType && CREATORS.get(targetType);
  return createPath ? `vellora://${createPath(target)}` : undefined;
}

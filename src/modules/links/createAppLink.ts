import { translate } from '@/locale';
import { linksByScreen, linksByTab } from '@/modules/navigation/linkTargets';

const parameter = /:\w+(\(.*\))?/;

/** Functions that create a path in the app, one for each kind of target that the attribution service reports. */
const CREATORS = new Map(
  Object.values({ ...linksByTab, ...linksByScreen }).map(({ sharedAs, path, otherwise }) => [
    sharedAs,
    // The target comes from outside. Encode it, so that it can't change the rest of the path.
    (target?: string) =>
      path.replace(parameter, () => encodeURIComponent(target || (otherwise ? translate(otherwise) : ''))),
  ]),
);

/** Converts a target from the attribution service to a link of the app, or to undefined if its kind is unknown. */
export function createAppLink(value?: string, target?: string) {
  const getPath = value && CREATORS.get(value);
  return getPath ? `vellora://${getPath(target)}` : undefined;
}

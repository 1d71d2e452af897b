import { translate } from '@/locale';
import { screenLinkTargets, tabLinkTargets } from '@/modules/navigation/linkTargets';

const parameter = /:\w+(\(.*\))?/;

/** The path in the app for each kind of target that attribution names. */
const CREATORS = new Map(
  Object.values({ ...tabLinkTargets, ...screenLinkTargets }).map(({ sharedAs, path, otherwise }) => [
    sharedAs,
    // The target comes from outside: it stays one piece of the path, whatever it holds.
    (target?: string) =>
      path.replace(parameter, () => encodeURIComponent(target || (otherwise ? translate(otherwise) : ''))),
  ]),
);

/** The app's own link to what attribution has found; nothing when it's a kind that this build doesn't know. */
export function createAppLink(value?: string, target?: string) {
  const getPath = value && CREATORS.get(value);
  return getPath ? `vellora://${getPath(target)}` : undefined;
}

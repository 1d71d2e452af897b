import { type ComponentType, useEffect, useMemo } from 'react';
import {
  type NavigationProp,
  type ParamListBase,
  type RouteProp,
  StackActions,
  useNavigation,
  useRoute,
} from '@react-navigation/native';
import { navigateAction } from './NavigationService';
import type { ScreenName } from './screenNames';

export { useFocusEffect, useNavigation, useRoute } from '@react-navigation/native';

/** Navigation from the calling screen. The handle stays the same while the screen lives. */
export function useAppNavigation() {
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  return useMemo(
    () => ({
      /** Opens a screen, or goes back to it when the same stack has it open already. */
      navigate: (name: ScreenName, params?: object) => navigation.dispatch(navigateAction(name, params)),
      /** Opens one more screen, even above one of the same name. */
      push: (name: ScreenName, params?: object) => navigation.dispatch(StackActions.push(name, params)),
      replace: (name: ScreenName, params?: object) => navigation.dispatch(StackActions.replace(name, params)),
      popToTop: () => navigation.dispatch(StackActions.popToTop()),
      goBack: () => navigation.goBack(),
      /** Merged into those that the screen has. */
      setParams: (params: object) => navigation.setParams(params),
      setOptions: (options: object) => navigation.setOptions(options),
      /** Gives back what ends it. */
      addListener: (event: 'focus' | 'blur' | 'beforeRemove', listener: () => void) =>
        navigation.addListener(event, listener),
    }),
    [navigation],
  );
}

/** What the screen was opened with: `useAppRoute<{ score: VLScore }>()`. Links and older callers may leave out any of it. */
export const useAppRoute = <Params extends object>() => (useRoute().params ?? {}) as Partial<Params>;

/** Calls back when the user comes to this screen and when they leave it. */
export function useNavigationListeners(onFocus: () => void, onBlur: () => void) {
  const navigation = useNavigation();
  useEffect(() => {
    const removers = [navigation.addListener('focus', onFocus), navigation.addListener('blur', onBlur)];
    return () => removers.forEach((remove) => remove());
  }, [navigation, onFocus, onBlur]);
}

export interface WithNavigationProps {
  navigation: NavigationProp<ParamListBase>;
  route: RouteProp<ParamListBase>;
}

/** Gives a component the navigation and the route of the screen that it stands in. Newer ones use the hooks. */
export const withNavigation = <Props extends object>(Component: ComponentType<Props & WithNavigationProps>) =>
  function WithNavigation(props: Props & Partial<WithNavigationProps>) {
    return <Component navigation={useNavigation()} route={useRoute()} {...props} />;
  };

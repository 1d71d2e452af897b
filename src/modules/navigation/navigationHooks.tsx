import { type ComponentType, type EffectCallback, useCallback, useEffect, useEffectEvent, useMemo } from 'react';
import { BackHandler } from 'react-native';
import {
  CommonActions,
  type NavigationProp,
  type ParamListBase,
  type RouteProp,
  StackActions,
  useFocusEffect,
  useNavigation,
  useRoute,
} from '@react-navigation/native';
import type { ScreenName } from './screenNames';

export { useNavigation, useRoute } from '@react-navigation/native';

/** Returns the functions to navigate from the calling screen. The object stays the same while the screen is mounted. */
export function useAppNavigation() {
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  return useMemo(
    () => ({
      /** Opens a screen on top of all others (`pushOnNavigate`). */
      navigate: (name: ScreenName, params?: object) => navigation.dispatch(CommonActions.navigate(name, params)),
      replace: (name: ScreenName, params?: object) => navigation.dispatch(StackActions.replace(name, params)),
      popToTop: () => navigation.dispatch(StackActions.popToTop()),
      goBack: () => navigation.goBack(),
      /** Merges `params` into those that the screen has. */
      setParams: (params: object) => navigation.setParams(params),
      setOptions: (options: object) => navigation.setOptions(options),
      /** Returns a function that removes the listener. */
      addListener: (event: 'focus' | 'blur' | 'beforeRemove', listener: () => void) =>
        navigation.addListener(event, listener),
    }),
    [navigation],
  );
}

/** Returns the screen's params: `useAppRoute<{ score: VLScore }>()`. Links and older callers may leave out some. */
export const useAppRoute = <Params extends object>() => (useRoute().params ?? {}) as Partial<Params>;

export function useNavigationListeners(onFocus: () => void, onBlur: () => void) {
  const navigation = useNavigation();
  useEffect(() => {
    const unsubscribers = [navigation.addListener('focus', onFocus), navigation.addListener('blur', onBlur)];
    return () => unsubscribers.forEach((unsubscribe) => unsubscribe());
  }, [navigation, onFocus, onBlur]);
}

/** Like `useEffect`, but runs the effect whenever the screen comes to the front, and cleans up when it's covered. */
export const useOnFocus = (effect: EffectCallback, dependencies: unknown[]) =>
  // oxlint-disable-next-line react/exhaustive-deps, react/use-memo
  useFocusEffect(useCallback(effect, dependencies));

/** Handles the back button while the screen is in front. If there are several handlers, only the newest is called. */
export function useBackPress(onBack: () => void, isActive = true) {
  const handleBack = useEffectEvent(onBack);
  useOnFocus(() => {
    if (!isActive) return undefined;
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      handleBack();
      return true;
    });
    return () => subscription.remove();
  }, [isActive]);
}

export interface WithNavigationProps {
  navigation: NavigationProp<ParamListBase>;
  route: RouteProp<ParamListBase>;
}

/** Passes the navigation and the route of the screen to a component as props. Newer components use the hooks. */
export const withNavigation = <Props extends object>(Component: ComponentType<Props & WithNavigationProps>) =>
  function WithNavigation(props: Props & Partial<WithNavigationProps>) {
    return <Component navigation={useNavigation()} route={useRoute()} {...props} />;
  };

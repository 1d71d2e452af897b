/*
 * Common steps for the tests of the songbook screens. `openScreen` renders the real screens in a
 * navigator and goes to one of them, after which the other helpers navigate, press buttons and
 * read the state. Some of them look at the rendered page, others at the store or the navigation
 * service, so they need no visible element.
 */
import { act, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { signIn } from '@/modules/ebooks/ebooks.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { getStoreValue } from '@/store';
import EbooksMainScreen from './catalogue/EbooksMainScreen';
import EbooksDetailsScreen from './details/EbooksDetailsScreen';
import EbooksDigitalPromoScreen from './EbooksDigitalPromoScreen';
import EbooksCategoryScreen from './lists/EbooksCategoryScreen';
import EbooksFavoriteScreen from './lists/EbooksFavoriteScreen';
import EbooksSimilarScreen from './lists/EbooksSimilarScreen';
import EbookWebViewScreen from './reader/EbookWebViewScreen';

/**
 * `act` lets React finish the updates that navigation causes, so a test can check the new screen
 * straight away.
 */
export const navigate = (name: ScreenName, params?: object) => act(() => NavigationService.navigate(name, params));
export const goBack = () => act(() => void NavigationService.goBack());
export const getRouteName = () => NavigationService.getEventSource().routeName;

/**
 * Stands at the bottom of the stack, so `goBack` has a screen to return to and really closes the
 * one under test.
 */
const Empty = () => null;

/** Opens a songbook screen on top of an empty one. */
export function openScreen(name: ScreenName, params?: object) {
  const options = { headerShown: false };
  renderScreens([
    { name: Screen.libraryMain, component: Empty },
    { name: Screen.ebooksMain, component: EbooksMainScreen },
    { name: Screen.ebookDetailsStack, component: EbooksDetailsScreen, options },
    { name: Screen.ebooksCategoryMain, component: EbooksCategoryScreen },
    { name: Screen.ebooksFavoriteScreen, component: EbooksFavoriteScreen },
    { name: Screen.ebooksSimilarScreen, component: EbooksSimilarScreen },
    { name: Screen.ebooksDigitalPromo, component: EbooksDigitalPromoScreen },
    { name: Screen.ebookWebView, component: EbookWebViewScreen },
  ]);
  navigate(name, params);
}

/**
 * Waits for the button to appear, and fails if several match. Pass `container` when the name is
 * repeated, such as the like button of one review.
 */
export const press = async (name: string | RegExp, container?: HTMLElement) =>
  userEvent.click(await (container ? within(container) : screen).findByRole('button', { name }));

/**
 * Uses a query that returns null when nothing matches, so the absence of a spinner gives false and
 * not an error.
 */
export const hasSpinner = () => !!screen.queryByRole('progressbar');
/**
 * Reads the flag in the auth chunk, because the sign-in modal isn't among the rendered screens.
 */
export const isAskedToSignIn = () => getStoreValue(authStoreChunk.props.getIsVisible);

/** Signs a guest in. Then runs the action that they wanted to sign in for, as the sign-in modal does. */
export async function finishSignIn(userId: number) {
  // The sign-in must be complete first, since the action needs a user. If no action was stored,
  // the optional call does nothing.
  await act(() => signIn(userId));
  act(() => getStoreValue(authStoreChunk.props.getModalAction)?.());
}

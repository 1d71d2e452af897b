import { Linking } from 'react-native';
import type { DeepLinkResult } from '@platform';
import { AppsFlyer } from '@/core';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createStateOutsideStore, globalStorage } from '@/store';
import { createAppLink } from './createAppLink';
import { getLinkPath, SUPPORTED_LINKS } from './linkPrefixes';
import { setCurrentScoreForDeepLink } from './setCurrentScoreForDeepLink';

interface Subscriber {
  predicate: (link: string) => boolean;
  onLink: (link: string) => void;
}

/** Passed to subscribers if the target is unknown. It matches no screen, but shows that a link has arrived. */
const unknownLink = 'vellora://*';

const linkState = createStateOutsideStore('device', () => ({
  isListening: false,
  subscribers: [] as Subscriber[],
  /** Links that arrived before `startListeningDeepLinks`. The deferred one is the link that led to the installation. */
  pendingDeferredLink: undefined as string | undefined,
  pendingPushLink: undefined as string | undefined,
  urlSubscription: undefined as { remove: () => void } | undefined,
}));

const isSupported = (url: string) => getLinkPath(url, SUPPORTED_LINKS) !== undefined;

function notifySubscribers(link: string) {
  linkState.subscribers.filter(({ predicate }) => predicate(link)).forEach(({ onLink }) => onLink(link));
}

/** Looks up the target of a link. Then, `handleDeepLinkResult` is called with the result. */
const resolveLink = (url: string) =>
  AppsFlyer.performOnAppAttribution(
    url,
    () => {},
    () => {},
  );

function acceptUrl(url: string | null) {
  if (url) globalStorage.set('referer', url);
  return !!url && isSupported(url);
}

function reportReferer() {
  const referer = globalStorage.get('referer', null as string | null);
  if (!referer) return;
  reportEvent(AnalyticsEvents.UTM_UPDATE, { referer });
  globalStorage.set('referer', null);
}

async function handleDeepLinkResult({ deepLinkStatus, isDeferred, data }: DeepLinkResult) {
  if (deepLinkStatus !== 'FOUND') return;
  const { deep_link_value: targetType, deep_link_sub1: target } = data;
  const link = createAppLink(targetType, target);
  if (!linkState.isListening) {
    if (isDeferred && link) linkState.pendingDeferredLink = link;
    return;
  }
  if (targetType === 'score_id') await setCurrentScoreForDeepLink(target);
  reportReferer();
  if (globalStorage.get('isDeepLinkEnabled')) notifySubscribers(link ?? unknownLink);
}

const removeDeepLinkListener = AppsFlyer.onDeepLink((result) => void handleDeepLinkResult(result));

/** Handles links from outside the app. The attribution service looks up their target, and subscribers open it. */
export const AppsFlyerService = {
  /** Returns a function that removes the subscriber. */
  subscribe(predicate: Subscriber['predicate'], onLink: Subscriber['onLink']) {
    const subscriber = { predicate, onLink };
    linkState.subscribers.push(subscriber);
    return () => {
      linkState.subscribers = linkState.subscribers.filter((other) => other !== subscriber);
    };
  },

  /** Opens the link that has already arrived, if any, and then all later links. Does nothing if called again. */
  async startListeningDeepLinks() {
    if (linkState.isListening) return;
    linkState.isListening = true;
    const launchUrl = await Linking.getInitialURL();
    const isLaunchUrlSupported = acceptUrl(launchUrl);

    if (linkState.pendingDeferredLink) {
      notifySubscribers(linkState.pendingDeferredLink);
      linkState.pendingDeferredLink = undefined;
    } else if (launchUrl && isLaunchUrlSupported) {
      resolveLink(launchUrl);
    } else if (linkState.pendingPushLink) {
      resolveLink(linkState.pendingPushLink);
      linkState.pendingPushLink = undefined;
    }
    linkState.urlSubscription = Linking.addEventListener('url', ({ url }) => {
      if (acceptUrl(url)) resolveLink(url);
    });
  },

  /** Opens the link of a push notification, now or once the app listens. Returns false if the link isn't supported. */
  handleDeeplink(url: string) {
    if (!acceptUrl(url)) return false;
    if (linkState.isListening) resolveLink(url);
    else linkState.pendingPushLink = url;
    return true;
  },

  dispose() {
    removeDeepLinkListener();
    linkState.subscribers = [];
    linkState.urlSubscription?.remove();
  },
};

/*
 * Mirrors values from several store chunks into the analytics chunk, through one effect per group
 * of values. Each effect runs at mount and again when a value of its group changes, so an update
 * of the network doesn't write the profile again. The component renders nothing and has to stay
 * mounted for the copies to stay current. The last effect starts analytics.
 */
import { useEffect } from 'react';
import { abStoreChunk, getUnifiedId, systemStoreChunk, useDimensions } from '@/core';
import { localeStoreChunk } from '@/locale';
import { analyticsStoreChunk } from '@/modules/analytics/analyticsStoreChunk';
import { initAnalytics } from '@/modules/analytics/initAnalytics';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { fetchUserInfo } from '@/modules/users/userThunks';
import { store, useValues } from '@/store';

/**
 * Taken from the store itself, so it stays the same function and the effects needn't list it as a
 * dependency.
 */
const { dispatch } = store;
const { setAb, setLocale, setMarketing, setNavigation, setProfile, setScreenData, setSettings } =
  analyticsStoreChunk.actions;
const auth = authStoreChunk.props;
const settings = systemStoreChunk.props;
const navigation = navigationStoreChunk.props;
const marketing = marketingStoreChunk.props;
const quiz = quizStoreChunk.props;

/** Copies data about the user, the screen and the device from other chunks to the analytics chunk, for events. */
export function UpdateAnalyticsStoreContainer() {
  // The `user` object is a new one whenever it's read from storage, so the effect depends on its values instead.
  const [isAuthorized, { email, id: userId }, trackingId] = useValues([
    getIsAuthorized,
    auth.getUser,
    auth.getTrackingId,
  ]);
  useEffect(() => {
    dispatch(setProfile({ isAuthorized, email, userId, trackingId }));
    // Requires an id as well as the sign-in, because the request is made for that id. It isn't
    // awaited, and runs again if the email or tracking id changes.
    if (isAuthorized && userId) void dispatch(fetchUserInfo(userId));
  }, [isAuthorized, email, userId, trackingId]);

  const screenData = useDimensions('window');
  useEffect(() => void dispatch(setScreenData(screenData)), [screenData]);

  const [orientation, network] = useValues([settings.getOrientation, settings.getNetwork]);
  useEffect(() => {
    // While the store has no network state, the device counts as offline and the connection is
    // null.
    const connection = network?.type ?? null;
    dispatch(setSettings({ isConnected: network?.isConnected ?? false, orientation, connection }));
  }, [orientation, network]);

  const [previousScreenName, currentScreenName] = useValues([
    navigation.getPreviousScreenName,
    navigation.getCurrentScreenName,
  ]);
  useEffect(
    () => void dispatch(setNavigation({ previousScreenName, currentScreenName })),
    [previousScreenName, currentScreenName],
  );

  const [locale] = useValues([localeStoreChunk.props.getLocale]);
  useEffect(() => void dispatch(setLocale(locale)), [locale]);

  const [startMode, launchCount, isHubsEnabled, quizAnswers, quizQuestions] = useValues([
    marketing.getStartMode,
    marketing.getLaunchCount,
    marketing.getIsHubsEnabled,
    quiz.getQuizAnswersNames,
    quiz.getQuizQuestions,
  ]);
  useEffect(() => {
    dispatch(setMarketing({ startMode, launchCount, isHubsEnabled, quizAnswers, quizQuestions }));
  }, [startMode, launchCount, isHubsEnabled, quizAnswers, quizQuestions]);

  const [{ id: sessionId }] = useValues([abStoreChunk.props.getSession]);
  // Not a store value: it's read on each render, so a new id is only noticed when something else
  // renders this component again.
  const unifiedId = getUnifiedId() ?? null;
  useEffect(() => void dispatch(setAb({ sessionId, unifiedId })), [sessionId, unifiedId]);

  // React runs effects in the order of their declaration. Keep this one last, so that the first
  // values have been dispatched before analytics starts.
  useEffect(initAnalytics, []);
  return null;
}

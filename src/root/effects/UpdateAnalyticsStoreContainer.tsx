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
import { useActions, useValues } from '@/store';

const auth = authStoreChunk.props;
const settings = systemStoreChunk.props;
const navigation = navigationStoreChunk.props;
const marketing = marketingStoreChunk.props;
const quiz = quizStoreChunk.props;

/** Copies data about the user, the screen and the device from other chunks to the analytics chunk, for events. */
export function UpdateAnalyticsStoreContainer() {
  const { setProfile, setScreenData, setSettings, setNavigation, setLocale, setMarketing, setAb, loadUserInfo } =
    useActions({
      ...analyticsStoreChunk.actions,
      loadUserInfo: fetchUserInfo,
    });

  // The `user` object is a new one whenever it's read from storage, so the effect depends on its values instead.
  const [isAuthorized, { email, id: userId }, trackingId] = useValues([
    getIsAuthorized,
    auth.getUser,
    auth.getTrackingId,
  ]);
  useEffect(() => {
    setProfile({ isAuthorized, email, userId, trackingId });
    if (isAuthorized && userId) void loadUserInfo(userId);
  }, [isAuthorized, email, userId, trackingId, setProfile, loadUserInfo]);

  const screenData = useDimensions('window');
  useEffect(() => void setScreenData(screenData), [screenData, setScreenData]);

  const [orientation, network] = useValues([settings.getOrientation, settings.getNetwork]);
  useEffect(() => {
    setSettings({ isConnected: network?.isConnected ?? false, orientation, connection: network?.type ?? null });
  }, [orientation, network, setSettings]);

  const [previousScreenName, currentScreenName] = useValues([
    navigation.getPreviousScreenName,
    navigation.getCurrentScreenName,
  ]);
  useEffect(
    () => void setNavigation({ previousScreenName, currentScreenName }),
    [previousScreenName, currentScreenName, setNavigation],
  );

  const [locale] = useValues([localeStoreChunk.props.getLocale]);
  useEffect(() => void setLocale(locale), [locale, setLocale]);

  const [startMode, launchCount, isHubsEnabled, quizAnswers, quizQuestions] = useValues([
    marketing.getStartMode,
    marketing.getLaunchCount,
    marketing.getIsHubsEnabled,
    quiz.getQuizAnswersNames,
    quiz.getQuizQuestions,
  ]);
  useEffect(() => {
    setMarketing({ startMode, launchCount, isHubsEnabled, quizAnswers, quizQuestions });
  }, [startMode, launchCount, isHubsEnabled, quizAnswers, quizQuestions, setMarketing]);

  const [{ id: sessionId }] = useValues([abStoreChunk.props.getSession]);
  const unifiedId = getUnifiedId() ?? null;
  useEffect(() => void setAb({ sessionId, unifiedId }), [sessionId, unifiedId, setAb]);

  useEffect(() => initAnalytics(), []);
  return null;
}

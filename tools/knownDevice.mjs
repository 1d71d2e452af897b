/** Lets the app skip the tour and the first sign-in screen. Must run in the page before the app starts. */
export function markAsKnownDevice() {
  if (window.top !== window || !location.protocol.startsWith('http')) return;
  if (localStorage.getItem('device/installedAt')) return;
  const installedAt = 1_700_000_000_000;
  localStorage.setItem('device/installedAt', String(installedAt));
  localStorage.setItem(`kv/marketing${installedAt}/tourInstallshown`, 'true');
  localStorage.setItem('kv/default/isDeepLinkEnabled', 'true');
  localStorage.setItem('kv/default/authShowedAfterMigration', 'true');
}

/** Lets the app skip the tips on the score screen for a guest. Must run in the page before the app starts. */
export function markTipsAsSeen() {
  const key = 'kv/default-persist/score_modules';
  if (window.top !== window || !location.protocol.startsWith('http') || localStorage.getItem(key)) return;
  const seenTips = { storeVersion: 1, onboarded: true, practiceModeTooltipShown: true, isAutoScrollModalShown: true };
  localStorage.setItem(key, JSON.stringify(seenTips));
}

/** Runs in a page before the app does: the tour and the first call to sign in lie behind this device. */
export function markAsKnownDevice() {
  if (window.top !== window || !location.protocol.startsWith('http')) return;
  if (localStorage.getItem('device/installedAt')) return;
  const installedAt = 1_700_000_000_000;
  localStorage.setItem('device/installedAt', String(installedAt));
  localStorage.setItem(`kv/marketing${installedAt}/tourInstallshown`, 'true');
  localStorage.setItem('kv/default/isDeepLinkEnabled', 'true');
  localStorage.setItem('kv/default/authShowedAfterMigration', 'true');
}

/** Likewise: the guest has seen the tips of the score screen. */
export function markTipsAsSeen() {
  const key = 'kv/default-persist/score_modules';
  if (window.top !== window || !location.protocol.startsWith('http') || localStorage.getItem(key)) return;
  const seen = { storeVersion: 1, onboarded: true, practiceModeTooltipShown: true, isAutoScrollModalShown: true };
  localStorage.setItem(key, JSON.stringify(seen));
}

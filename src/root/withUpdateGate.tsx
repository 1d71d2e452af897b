import { type ComponentType, useLayoutEffect, useState } from 'react';
import { NetInfo, UpdateService } from '@platform';
import { device } from '@/core';

/** Installs an update for this build: at once if mandatory, otherwise when the user returns after 5 minutes away. */
async function installUpdate() {
  const { isConnected } = await NetInfo.fetch();
  const update = isConnected && (await UpdateService.checkForUpdate());
  if (!update || update.description !== device.buildNumber) return;

  if (update.isMandatory) {
    const updatePackage = await update.download();
    if (updatePackage) void UpdateService.install(updatePackage, 'immediate').catch(() => {});
  } else {
    void UpdateService.sync({ installMode: 'onNextResume', minimumBackgroundDuration: 300 }).catch(() => {});
  }
}

/** Renders the app after it has checked for updates, even if the check fails. */
export const withUpdateGate = <Props extends object>(App: ComponentType<Props>) =>
  function UpdateGate(props: Props) {
    const [isReady, setIsReady] = useState(false);
    // The whole app waits for this check, so start it in a layout effect, which runs before the first paint.
    useLayoutEffect(() => {
      const markReady = () => setIsReady(true);
      installUpdate().then(markReady, markReady);
    }, []);
    return isReady && <App {...props} />;
  };

import { type ComponentType, useLayoutEffect, useState } from 'react';
import { NetInfo, UpdateService } from '@platform';
import { device } from '@/core';

/** Takes an update that was published for this build: a mandatory one now, any other when the app next comes back. */
async function takeUpdate() {
  const { isConnected } = await NetInfo.fetch();
  const update = isConnected && (await UpdateService.checkForUpdate());
  if (!update || update.description !== device.buildNumber) return;

  if (update.isMandatory) {
    const downloaded = await update.download();
    if (downloaded) void UpdateService.install(downloaded, 'immediate').catch(() => {});
  } else {
    void UpdateService.sync({ installMode: 'onNextResume', minimumBackgroundDuration: 300 }).catch(() => {});
  }
}

/** Shows the app once it is sure to be the right version. Whatever fails, the app goes on as it is. */
export const withUpdateGate = <Props extends object>(App: ComponentType<Props>) =>
  function UpdateGate(props: Props) {
    const [isReady, setIsReady] = useState(false);
    // Not after the first paint: the whole app waits for the answer.
    useLayoutEffect(() => {
      const goOn = () => setIsReady(true);
      takeUpdate().then(goOn, goOn);
    }, []);
    return isReady && <App {...props} />;
  };

import { memo, type PropsWithChildren } from 'react';
import { AppTracingContainer } from './AppTracingContainer';
import { InitStoreChunksContainer } from './InitStoreChunksContainer';
import { LoadKoreanFontContainer } from './LoadKoreanFontContainer';
import { SetupApiContainer } from './SetupApiContainer';
import { SetupAuthTokenContainer } from './SetupAuthTokenContainer';

/** Runs the steps that come before the app renders, in this order. The first two don't delay it. */
export const AppSetupContainer = memo(function AppSetupContainer({ children }: PropsWithChildren) {
  return (
    <>
      <AppTracingContainer />
      <LoadKoreanFontContainer />
      <InitStoreChunksContainer>
        <SetupApiContainer>
          <SetupAuthTokenContainer>{children}</SetupAuthTokenContainer>
        </SetupApiContainer>
      </InitStoreChunksContainer>
    </>
  );
});

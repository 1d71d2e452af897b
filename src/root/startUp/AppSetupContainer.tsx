import { memo, type PropsWithChildren } from 'react';
import { AppTracingContainer } from './AppTracingContainer';
import { InitStoreChunksContainer } from './InitStoreChunksContainer';
import { LoadKoreanFontContainer } from './LoadKoreanFontContainer';
import { SetupApiContainer } from './SetupApiContainer';
import { SetupAuthTokenContainer } from './SetupAuthTokenContainer';

/** From the inside out, what stands before the app is drawn. The first two jobs hold nothing up. */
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

import { useEffect } from 'react';
import { autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { handlePlaybackChange } from '@/modules/autograde/takeThunks';
import { playbackStatus, rzn } from '@/modules/score/rzn';
import { useActions } from '@/store';

/** Copies the engine's playback position and status to the store. */
export function useRznSubscriptions() {
  const { setPosition } = useActions({ setPosition: autogradeStoreChunk.actions.setPlaybackPosition });
  useEffect(() => {
    const cleanups = [
      rzn.events.addPlaybackPositionChangedListener(({ playbackSecond }) => setPosition(playbackSecond)),
      rzn.events.addPlaybackStatusChangedListener(({ status }) =>
        handlePlaybackChange(status === playbackStatus.playing),
      ),
    ];
    return () => cleanups.forEach((cleanup) => cleanup());
  }, [setPosition]);
}

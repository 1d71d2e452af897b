/*
 * Feeds the engine's playback events into the store while the calling component is mounted. One
 * effect adds both listeners and its cleanup removes both, so a new scoreId gets new listeners and
 * none keeps writing positions under the old id.
 */
import { useEffect } from 'react';
import { rzn } from '@/modules/score/rzn';
import { scoreStoreChunk, TPlaybackStatus } from '@/modules/score/scoreStoreChunk';
import { useActions } from '@/store';

/** Copies the engine's playback position and status to the store. */
export function useRznEvents(scoreId: number) {
  const { setIsPlaying, setPlaybackPosition, setPlaybackStatus } = useActions(scoreStoreChunk.actions);
  useEffect(() => {
    const cleanups = [
      rzn.events.addPlaybackPositionChangedListener(({ playbackSecond }) =>
        setPlaybackPosition({ scoreId, playbackPosition: playbackSecond }),
      ),
      rzn.events.addPlaybackStatusChangedListener(({ status }) => {
        // The flag is true for STATE_PLAYING alone. A change to another status sets it to false.
        setIsPlaying(status === TPlaybackStatus.STATE_PLAYING);
        setPlaybackStatus(status);
      }),
    ];
    return () => cleanups.forEach((cleanup) => cleanup());
  }, [scoreId, setIsPlaying, setPlaybackPosition, setPlaybackStatus]);
}

/*
 * Derives the volume, visibility and solo state of one part from the current score's metadata, and
 * pairs them with handlers for the controls. The handlers report events and dispatch store
 * actions; the hook holds no state of its own, so a control changes only when the store does. Long
 * presses can affect several parts at once, so they wait for a confirmation.
 */
import type { TranslationKey } from '@/locale';
import { incrementActivityScoreCount } from '@/modules/score/activityCount';
import {
  getCurrentScoreMetaOrDefault,
  type ScorePart,
  scoreStoreChunk,
  normalizeVolume,
} from '@/modules/score/scoreStoreChunk';
import { changePartVolumeThunk } from '@/modules/score/scoreThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { askToConfirm } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';

/**
 * Runs `onConfirm` only after the user has agreed. Dismissing the question changes and reports
 * nothing.
 */
async function confirm(title: TranslationKey, onConfirm: () => void) {
  if (await askToConfirm({ title, button: { id: 'yes', text: 'search.submit_button' } })) onConfirm();
}

/**
 * `isOn` is the state after the switch, so callers pass the negated current value. For example,
 * 'SOLO' with true reports SCORE_MIXER_PART_SOLO_ON_CLICK, then SCORE_MIXER_PART_SOLO_ON.
 */
function reportSwitch(kind: 'VISIBILITY' | 'SOLO', isOn: boolean) {
  // `as const` keeps the literal type, so that TypeScript can check the built names against
  // `AnalyticsEvents`.
  const eventKey = `SCORE_MIXER_PART_${kind}_${isOn ? 'ON' : 'OFF'}` as const;
  reportScoreEvent(AnalyticsEvents[`${eventKey}_CLICK`]);
  reportScoreEvent(AnalyticsEvents[eventKey]);
}

/** Returns the state of one part in the mixer, and the handlers of its controls. */
export function useMixerPartItemProps({ id, volume }: ScorePart) {
  const [{ parts, visiblePartIds, soloPartIds }] = useValues([getCurrentScoreMetaOrDefault]);
  const actions = useActions({ ...scoreStoreChunk.actions, changePartVolumeThunk, incrementActivityScoreCount });
  const isVisible = visiblePartIds.includes(id);
  const isSolo = soloPartIds.includes(id);

  return {
    volume: normalizeVolume(volume),
    isVisible,
    isSolo,

    onChangeVolume: (value: number) => {
      reportScoreEvent(AnalyticsEvents.SCORE_VOLUME_SET_CLICK);
      void actions.changePartVolumeThunk(id, value);
      // The event gets a whole number, such as 26 for 0.256, while the thunk gets the unrounded
      // value.
      reportEvent(AnalyticsEvents.MIXER_CHANGE_VOLUME, { value: Math.round(value * 100) });
    },

    onChangeVisibility: () => {
      reportSwitch('VISIBILITY', !isVisible);
      actions.togglePartVisibility(id);
      void actions.incrementActivityScoreCount();
    },

    onChangePlayability: () => {
      reportSwitch('SOLO', !isSolo);
      actions.toggleSoloPart(id);
      void actions.incrementActivityScoreCount();
      reportEvent(AnalyticsEvents.MIXER_CHANGE_SOLO);
    },

    onVisibleLongPress: () => {
      // The first part doesn't count. If all others are visible, offer to show only the pressed part.
      const hasHiddenParts = parts.slice(1).some((part) => !visiblePartIds.includes(part.id));
      // With parts 1, 2, 3 and only 1 and 2 visible, this is true because of part 3. With a single
      // part the slice is empty, so the other question is asked.
      if (hasHiddenParts) {
        void confirm('screen_mixer.visibility_all_parts', () => {
          actions.setAllPartsVisible();
          reportEvent(AnalyticsEvents.MIXER_LONG_PRESS_VISIBLE);
        });
      } else {
        void confirm('screen_mixer.visibility_one_part', () => {
          actions.setSinglePartVisible(id);
          reportEvent(AnalyticsEvents.MIXER_LONG_PRESS_SOLO);
        });
      }
    },

    onPlayableLongPress: () =>
      void confirm('screen_mixer.playability_all_parts', () => {
        actions.setAllPartsPlayable();
        reportEvent(AnalyticsEvents.MIXER_LONG_PRESS_PLAYABLE);
      }),
  };
}

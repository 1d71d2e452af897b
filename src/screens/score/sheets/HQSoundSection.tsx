/*
 * Shows either a download cell or, once a soundfont is installed, a delete cell and an on/off
 * switch. The soundfont ID in the store decides between them, so the cells never tell each other
 * about a change: they run a thunk, and the new ID swaps them. Presses are reported before the
 * thunk starts.
 */
import { useEffect } from 'react';
import { getSoundfontDownloadProgressStatus, getSoundfontEnabledStatus, getSoundfontId } from '@/legacy/HQSoundFont';
import { translate } from '@/locale';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import {
  checkSFThunk,
  downloadSoundfontThunk,
  removeSoundfontThunk,
  soundfontMegabytes,
  toggleHQSoundfontEnabledStatus,
} from '@/modules/score/soundfontThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { askToConfirm, ButtonListCell, ListSectionHeader, SwitcherListCell } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';

/** Lets the user download a better sound than the built-in one, turn it on or off, and delete it. */
export function HQSoundSection() {
  const score = useCurrentScore();
  // An ID above 0 means that a sound is installed: 5 shows the switch and the delete button, 0 the
  // download button.
  const [soundfontId] = useValues([getSoundfontId]);
  const { checkSoundfont } = useActions({ checkSoundfont: checkSFThunk });
  // Checks the soundfont when the section mounts. The void keeps the thunk's result from being
  // returned to React, which accepts only a cleanup function from an effect.
  useEffect(() => void checkSoundfont(), [checkSoundfont]);
  // This has to stay below the hooks, because React needs the same hooks in each render.
  if (!score) return null;
  return (
    <>
      <ListSectionHeader title={translate('score.hq_title')} />
      {soundfontId > 0 ? (
        <>
          <InstalledFileCell />
          <SoundSwitcherCell />
        </>
      ) : (
        <MissingFileCell />
      )}
    </>
  );
}

function MissingFileCell() {
  // The progress is kept in the store, not in the cell, so it outlives the closing of the sheet.
  const [isLoading] = useValues([getSoundfontDownloadProgressStatus]);
  const { download } = useActions({ download: downloadSoundfontThunk });
  return (
    <ButtonListCell
      title={translate('score.title_file')}
      subtitle={translate('score.download_size_title', { size: `${soundfontMegabytes} MB` })}
      buttonText={translate('screen_tour.downloads')}
      loading={isLoading}
      onButtonPress={() => {
        reportEvent('ScreenSettingsMixerId: HQ-sound download click');
        reportScoreEvent(AnalyticsEvents.SCORE_SETTINGS_HQ_SOUND_CLICK);
        void download();
      }}
    />
  );
}

function InstalledFileCell() {
  const { remove } = useActions({ remove: removeSoundfontThunk });
  // A cancelled removal leaves just the click report. The confirm report and the removal itself
  // need the user's consent in the dialog.
  async function confirmRemoval() {
    reportEvent('ScreenSettingsMixerId: HQ-sound remove click');
    const isConfirmed = await askToConfirm({
      title: 'hqSound.popup_title',
      button: { id: 'remove', text: 'hqSound.popup_button' },
    });
    if (!isConfirmed) return;
    reportEvent('ScreenSettingsMixerId: HQ-sound remove confirm');
    await remove();
  }
  return (
    <ButtonListCell
      title={translate('score.title_file')}
      buttonText={translate('shared.delete')}
      buttonVariant="negative"
      onButtonPress={() => void confirmRemoval()}
    />
  );
}

function SoundSwitcherCell() {
  const [isOn] = useValues([getSoundfontEnabledStatus]);
  const { toggle } = useActions({ toggle: toggleHQSoundfontEnabledStatus });
  return (
    <SwitcherListCell
      title="Sound"
      subtitle="16-bit audio samples with modulation support"
      switchValue={isOn}
      onSwitchChange={() => {
        // In this handler isOn is still the state before the press, so a switch that is on reports
        // "off", the state it is about to get.
        reportEvent(`Settings: HQ-sound turn ${isOn ? 'off' : 'on'}`);
        reportScoreEvent(
          isOn ? AnalyticsEvents.SCORE_SETTINGS_HQ_TOGGLE_OFF_CLICK : AnalyticsEvents.SCORE_SETTINGS_HQ_TOGGLE_ON_CLICK,
        );
        void toggle();
      }}
    />
  );
}

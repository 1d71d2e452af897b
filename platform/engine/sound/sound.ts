/** The audio thread with its synthesizer, and the player that feeds it. */

import { takeTurn, tellUse } from '../../device/audioSession';
import { http } from '../../device/http';
import { fileSystem } from '../../storage/fileSystem';
import { Player, type PlayerListener } from './player';
import { Synth } from './synth';

export interface Sound {
  context: AudioContext;
  synth: Synth;
  player: Player;
  /** Behind the synthesizer: what is heard passes here. */
  output: AnalyserNode;
  /** Plays with a soundfont of the device, or with the app's own. Rejects when it can't be read; the sound stays as it was. */
  useSoundFont(path?: string): Promise<void>;
  /** Resolves when the soundfont chosen last has been read, or has failed: nothing sounds meanwhile. */
  ready(): Promise<void>;
}

export async function startSound(listener: Omit<PlayerListener, 'active'>): Promise<Sound> {
  const context = new AudioContext({ latencyHint: 'interactive' });
  const presses = new AbortController();
  // Browsers let a page sound only after a press or a key.
  for (const event of ['pointerdown', 'pointerup', 'keydown']) {
    window.addEventListener(event, () => void context.resume(), { capture: true, signal: presses.signal });
  }
  try {
    return await connectSound(context, listener);
  } catch (error) {
    // The next try opens a context of its own, and a browser has only a few.
    presses.abort();
    void context.close();
    throw error;
  }
}

async function connectSound(context: AudioContext, listener: Omit<PlayerListener, 'active'>): Promise<Sound> {
  const [synth, soundfont] = await Promise.all([Synth.start(context), readSoundFont()]);
  await synth.loadBank(soundfont);
  const output = context.createAnalyser();
  synth.node.connect(output).connect(context.destination);

  let endUse = () => {};
  function active(isActive: boolean) {
    endUse();
    endUse = isActive ? tellUse('playback') : () => {};
    if (isActive) takeTurn(player);
  }
  const player: Player = new Player(synth, () => context.currentTime, { ...listener, active });
  // A call stops the clock. Whoever comes back finds a score that is paused, and plays on with one press.
  context.addEventListener('statechange', () => {
    if (context.state !== 'running') player.pause();
  });
  return { context, synth, player, output, ...chooseSoundFonts(synth) };
}

function chooseSoundFonts(synth: Synth): Pick<Sound, 'useSoundFont' | 'ready'> {
  let chosen: string | undefined;
  let settled = Promise.resolve();
  async function load(path?: string) {
    const bank = await readSoundFont(path);
    if (path === chosen) await synth.loadBank(bank);
  }
  synth.onRestart = () => {
    load(chosen)
      .catch(async () => synth.loadBank(await readSoundFont()))
      .catch((error) => console.error('The score engine has no sound.', error));
  };
  return {
    async useSoundFont(path) {
      if (path === chosen) return;
      chosen = path;
      const loading = load(path);
      settled = loading.catch(() => {});
      await loading;
    },
    ready: () => settled,
  };
}

/** In ms: who plays after a download that has stalled begins a new one. */
const LONGEST_SILENCE = 30_000;

async function readSoundFont(path?: string) {
  const file = path ? fileSystem.open(path) : http.request('/assets/default_font.sf2', { timeout: LONGEST_SILENCE });
  return (await file).arrayBuffer();
}

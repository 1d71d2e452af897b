/** The audio thread with its synthesizer, and the player that feeds it. */

import { takeTurn, tellUse } from '../../device/audioSession';
import { http } from '../../device/http';
import { fileSystem } from '../../storage/fileSystem';
import { NoSoundError } from './noSound';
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
  /** Waits for the soundfont chosen last, since nothing sounds meanwhile. Rejects with a `NoSoundError`. */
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
  const synth = await Synth.start(context);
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
  const soundFonts = chooseSoundFonts(synth);
  async function ready() {
    await untilRunning(context);
    await soundFonts.ready();
  }
  return { context, synth, player, output, ...soundFonts, ready };
}

/** In ms: wireless headphones take seconds to wake. */
const LONGEST_START = 10_000;

/**
 * Without an output some browsers never let the clock run, and don't say so. Nor does it run before the first press, and a
 * pedal's key isn't one everywhere: then the next press begins.
 */
async function untilRunning(context: AudioContext) {
  const isPressed = () => navigator.userActivation?.hasBeenActive ?? true;
  const givenUp = new Promise((_, reject) => setTimeout(() => isPressed() && reject(), LONGEST_START));
  await Promise.race([context.resume(), givenUp]).catch(() => {
    throw new NoSoundError('output');
  });
}

/** The app's own comes first. A score is read while it's on its way. */
function chooseSoundFonts(synth: Synth): Pick<Sound, 'useSoundFont' | 'ready'> {
  let chosen: string | undefined;
  let hasAny = false;
  async function take(bank: ArrayBuffer) {
    await synth.loadBank(bank);
    hasAny = true;
  }
  async function load(path?: string) {
    const bank = await readSoundFont(path);
    if (path === chosen) await take(bank);
  }
  const loadOwn = () =>
    readSoundFont()
      .then(take)
      .catch((error) => console.error('The score engine has no sound.', error));

  let settled = loadOwn();
  synth.onRestart = () => void load(chosen).catch(loadOwn);
  return {
    async useSoundFont(path) {
      if (path === chosen) return;
      chosen = path;
      const loading = settled.then(() => load(path));
      settled = loading.catch(() => (synth.hasEnded ? loadOwn() : undefined));
      await loading;
    },
    async ready() {
      await settled;
      if (!hasAny) await (settled = loadOwn());
      if (!hasAny) throw new NoSoundError('files');
    },
  };
}

/** In ms: who plays after a download that has stalled begins a new one. */
const LONGEST_SILENCE = 30_000;

async function readSoundFont(path?: string) {
  const file = path ? fileSystem.open(path) : http.request('/assets/default_font.sf2', { timeout: LONGEST_SILENCE });
  return (await file).arrayBuffer();
}

import type { PartSound } from '../sound/channels';

/** Where a part plays in a MIDI file: each port has 16 channels. */
interface MidiPlace {
  port: number;
  channel: number;
  /** Another instrument plays on this channel too, at another port: without ports, each note needs its program anew. */
  isShared: boolean;
}

/** The one whose keys are drums. */
const DRUMS = 9;
const PITCHED = [0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 13, 14, 15];

/**
 * A channel for each part while they last, then one for each instrument. Whoever shares a channel has a port of its own,
 * but many programs know no ports: to them, parts of the same instrument may sound together.
 */
export function assignMidiChannels(parts: readonly PartSound[]): MidiPlace[] {
  const programs = new Set(parts.flatMap(({ program, drum }) => (drum ? [] : program)));
  let spare = PITCHED.length - programs.size;
  let next = 0;
  const channels = new Map<number, number>();
  const chosen = parts.map(({ program, drum }) => {
    if (drum) return DRUMS;
    const known = channels.get(program);
    if (known !== undefined && spare-- <= 0) return known;
    const channel = PITCHED[next++ % PITCHED.length]!;
    channels.set(program, channel);
    return channel;
  });
  return chosen.map((channel, id) => {
    const together = chosen.flatMap((other, otherId) => (other === channel ? otherId : []));
    const isShared = together.some((other) => parts[other]!.program !== parts[id]!.program);
    return { port: together.indexOf(id), channel, isShared };
  });
}

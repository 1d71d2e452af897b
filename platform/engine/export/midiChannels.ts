import type { PartSound } from '../sound/channels';

/** The port and channel of a part in a MIDI file. Each port has 16 channels. */
interface MidiPlace {
  port: number;
  channel: number;
  /**
   * Whether another instrument uses the same channel on another port. Each note then needs its own program change, for
   * players that ignore ports.
   */
  isShared: boolean;
}

/** The channel for drums, counted from 0. */
const DRUMS = 9;
const PITCHED = [0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 13, 14, 15];

/**
 * Assigns a channel to each part. All drum parts share one. If there aren't enough channels for the other parts, those
 * with the same instrument share one. Different instruments only share a channel if there are more than 15. Parts on
 * the same channel get different ports, but many players ignore ports.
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

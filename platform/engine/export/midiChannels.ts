import type { PartSound } from '../sound/channels';

/** The port and channel of a part in a MIDI file. Each port has 16 channels. */
interface MidiAssignment {
  port: number;
  channel: number;
  /**
   * Whether another instrument uses the same channel on another port. Each note then needs its own program change, for
   * players that ignore ports.
   */
  needsProgramChanges: boolean;
}

/** The channel for drums, counted from 0. */
const DRUM_CHANNEL = 9;
const PITCHED_CHANNELS = [0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 13, 14, 15];

/**
 * Assigns a channel to each part. All drum parts share one. If there aren't enough channels for the other parts, those
 * with the same instrument share one. Different instruments only share a channel if there are more than 15. Parts on
 * the same channel get different ports, but many players ignore ports.
 */
export function assignMidiChannels(parts: readonly PartSound[]): MidiAssignment[] {
  const programs = new Set(parts.flatMap(({ program, isDrum }) => (isDrum ? [] : program)));
  let spareChannelCount = PITCHED_CHANNELS.length - programs.size;
  let nextIndex = 0;
  const channelByProgram = new Map<number, number>();
  const assignedChannels = parts.map(({ program, isDrum }) => {
    if (isDrum) return DRUM_CHANNEL;
    const existingChannel = channelByProgram.get(program);
    if (existingChannel !== undefined && spareChannelCount-- <= 0) return existingChannel;
    const channel = PITCHED_CHANNELS[nextIndex++ % PITCHED_CHANNELS.length]!;
    channelByProgram.set(program, channel);
    return channel;
  });
  return assignedChannels.map((channel, id) => {
    const partIdsOnChannel = assignedChannels.flatMap((otherChannel, otherId) =>
      otherChannel === channel ? otherId : [],
    );
    const needsProgramChanges = partIdsOnChannel.some((otherId) => parts[otherId]!.program !== parts[id]!.program);
    return { port: partIdsOnChannel.indexOf(id), channel, needsProgramChanges };
  });
}

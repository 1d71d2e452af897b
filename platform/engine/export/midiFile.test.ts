import { expect, test } from 'vitest';
import { readScore } from '../score/score';
import { createNoteXml, createScoreXml, createMeterXml } from '../score/testScores';
import { createTimeline } from '../sound/performance';
import { encodeMidi } from './midiFile';

/** Reads the events of each track. Only supports the kinds of events that `encodeMidi` creates. */
function readTracks(file: Uint8Array) {
  const tracks: { quarter: number; kind: number; channel: number; data: number[] }[][] = [];
  for (let offset = 14; offset < file.length;) {
    const end = offset + 8 + new DataView(file.buffer).getUint32(offset + 4);
    const readNumber = () => {
      let value = 0;
      do value = value * 128 + (file[offset]! & 127);
      while (file[offset++]! > 127);
      return value;
    };
    const events: (typeof tracks)[number] = [];
    let tick = 0;
    for (offset += 8; offset < end;) {
      tick += readNumber();
      const statusByte = file[offset++]!;
      const kind = statusByte === 0xff ? file[offset++]! : statusByte & 0xf0;
      const length = statusByte === 0xff ? readNumber() : kind === 0xc0 ? 1 : 2;
      events.push({
        quarter: tick / 480,
        kind,
        channel: statusByte & 15,
        data: [...file.subarray(offset, (offset += length))],
      });
    }
    tracks.push(events);
  }
  return tracks;
}

const createKeyXml = (fifths: number, mode: string) =>
  `<attributes><key><fifths>${fifths}</fifths><mode>${mode}</mode></key></attributes>`;
const REPEAT = '<barline location="right"><repeat direction="backward"/></barline>';

test('a MIDI file contains the part names, the notes, and all key and time signatures in playing order', () => {
  const [C, E] = [createNoteXml('C4', 12), createNoteXml('E4', 12)];
  const parts = [
    [
      createKeyXml(-2, 'minor') + createMeterXml(3, 4) + C,
      C + E + C,
      createKeyXml(1, 'major') + createMeterXml(6, 8) + C + E + C + REPEAT,
    ],
    [createNoteXml('r', 12), createNoteXml('C4', 36), createNoteXml('E4', 36)],
  ];
  const score = readScore(createScoreXml(...parts).replace('Part 1', 'Horn in B♭'));
  const timeline = createTimeline(score);
  const [signatureTrack, ...partTracks] = readTracks(encodeMidi(timeline, score.info));

  const changes = signatureTrack!.flatMap(({ quarter, kind, data: [firstByte = 0, secondByte = 0] }) => {
    if (kind === 0x58) return `${quarter}: ${firstByte}/${2 ** secondByte}`;
    return kind === 0x59 ? `${quarter}: ${(firstByte << 24) >> 24}${secondByte ? ' minor' : ''}` : [];
  });
  const signatures = ['1/4', '-2 minor', '3/4', '6/8', '1'];
  const quarters = [0, 0, 1, 4, 4];
  expect(changes).toEqual(
    [0, 7].flatMap((start) => signatures.map((signature, i) => `${start + quarters[i]!}: ${signature}`)),
  );

  const names = partTracks.map((events) => String.fromCharCode(...events.find(({ kind }) => kind === 3)!.data));
  expect(names).toEqual(['Part 0', 'Horn in Bb']);
  const playedNotes = partTracks.flatMap((events, partIndex) =>
    events.filter(({ kind }) => kind === 0x90).map(({ quarter, data }) => [partIndex, quarter, ...data]),
  );
  const expectedNotes = timeline.notes.map((note) => [note.part, note.quarter, note.pitch, note.velocity]);
  expect(playedNotes).toEqual(expectedNotes.sort(([a], [b]) => a! - b!));
});

test.each([true, false])(
  'each part of a large orchestra keeps its instrument (player supports MIDI ports: %s)',
  (supportsPorts) => {
    const programs = Array.from({ length: 30 }, (_, id) => (id * 5) % 100);
    const bars = [createNoteXml('C4', 12) + createNoteXml('E4', 12)];
    const score = readScore(createScoreXml(...programs.map(() => bars)));
    const parts = score.info.parts.map((part, id) => ({ ...part, program: programs[id]!, isDrum: id === 7 }));
    const tracks = readTracks(encodeMidi(createTimeline(score), { ...score.info, parts })).slice(1);

    const events = tracks.flatMap((track, partIndex) => track.map((event) => ({ ...event, part: partIndex })));
    const [portByPart, programByChannel, soundByPart] = [
      new Map<number, number>(),
      new Map<string, number>(),
      new Map<number, string>(),
    ];
    for (const { kind, channel, part, data } of events.sort((a, b) => a.quarter - b.quarter)) {
      const channelKey = `${supportsPorts ? portByPart.get(part) : 0} ${channel}`;
      if (kind === 0x21) portByPart.set(part, data[0]!);
      if (kind === 0xc0) programByChannel.set(channelKey, data[0]!);
      if (kind === 0x90)
        soundByPart.set(part, `${channel === 9 ? 'drums' : 'notes'} ${programByChannel.get(channelKey)}`);
    }
    expect([...soundByPart.values()]).toEqual(
      parts.map(({ isDrum, program }) => `${isDrum ? 'drums' : 'notes'} ${program}`),
    );
  },
);

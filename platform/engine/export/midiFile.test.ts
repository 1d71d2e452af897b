import { expect, test } from 'vitest';
import { readScore } from '../score/score';
import { createNoteXml, createScoreXml, createMeterXml } from '../score/testScores';
import { createTimeline } from '../sound/performance';
import { encodeMidi } from './midiFile';

/** Reads the events of each track. Only supports the kinds of events that `encodeMidi` creates. */
function readTracks(file: Uint8Array) {
  const tracks: { quarter: number; kind: number; channel: number; data: number[] }[][] = [];
  for (let at = 14; at < file.length;) {
    const end = at + 8 + new DataView(file.buffer).getUint32(at + 4);
    const number = () => {
      let value = 0;
      do value = value * 128 + (file[at]! & 127);
      while (file[at++]! > 127);
      return value;
    };
    const events: (typeof tracks)[number] = [];
    let tick = 0;
    for (at += 8; at < end;) {
      tick += number();
      const status = file[at++]!;
      const kind = status === 0xff ? file[at++]! : status & 0xf0;
      const length = status === 0xff ? number() : kind === 0xc0 ? 1 : 2;
      events.push({ quarter: tick / 480, kind, channel: status & 15, data: [...file.subarray(at, (at += length))] });
    }
    tracks.push(events);
  }
  return tracks;
}

const key = (fifths: number, mode: string) =>
  `<attributes><key><fifths>${fifths}</fifths><mode>${mode}</mode></key></attributes>`;
const REPEAT = '<barline location="right"><repeat direction="backward"/></barline>';

test('a MIDI file contains the part names, the notes, and all key and time signatures in playing order', () => {
  const [C, E] = [createNoteXml('C4', 12), createNoteXml('E4', 12)];
  const parts = [
    [
      key(-2, 'minor') + createMeterXml(3, 4) + C,
      C + E + C,
      key(1, 'major') + createMeterXml(6, 8) + C + E + C + REPEAT,
    ],
    [createNoteXml('r', 12), createNoteXml('C4', 36), createNoteXml('E4', 36)],
  ];
  const score = readScore(createScoreXml(...parts).replace('Part 1', 'Horn in B♭'));
  const timeline = createTimeline(score);
  const [signs, ...music] = readTracks(encodeMidi(timeline, score.info));

  const changes = signs!.flatMap(({ quarter, kind, data: [first = 0, second = 0] }) => {
    if (kind === 0x58) return `${quarter}: ${first}/${2 ** second}`;
    return kind === 0x59 ? `${quarter}: ${(first << 24) >> 24}${second ? ' minor' : ''}` : [];
  });
  const once = ['1/4', '-2 minor', '3/4', '6/8', '1'];
  const at = [0, 0, 1, 4, 4];
  expect(changes).toEqual([0, 7].flatMap((start) => once.map((sign, i) => `${start + at[i]!}: ${sign}`)));

  const names = music.map((events) => String.fromCharCode(...events.find(({ kind }) => kind === 3)!.data));
  expect(names).toEqual(['Part 0', 'Horn in Bb']);
  const played = music.flatMap((events, part) =>
    events.filter(({ kind }) => kind === 0x90).map(({ quarter, data }) => [part, quarter, ...data]),
  );
  const sounding = timeline.notes.map((each) => [each.part, each.quarter, each.pitch, each.velocity]);
  expect(played).toEqual(sounding.sort(([a], [b]) => a! - b!));
});

test.each([true, false])(
  'each part of a large orchestra keeps its instrument (player supports MIDI ports: %s)',
  (knowsPorts) => {
    const programs = Array.from({ length: 30 }, (_, id) => (id * 5) % 100);
    const bars = [createNoteXml('C4', 12) + createNoteXml('E4', 12)];
    const score = readScore(createScoreXml(...programs.map(() => bars)));
    const parts = score.info.parts.map((part, id) => ({ ...part, program: programs[id]!, drum: id === 7 }));
    const tracks = readTracks(encodeMidi(createTimeline(score), { ...score.info, parts })).slice(1);

    const events = tracks.flatMap((track, part) => track.map((event) => ({ ...event, part })));
    const [ports, inForce, played] = [new Map<number, number>(), new Map<string, number>(), new Map<number, string>()];
    for (const { kind, channel, part, data } of events.sort((a, b) => a.quarter - b.quarter)) {
      const place = `${knowsPorts ? ports.get(part) : 0} ${channel}`;
      if (kind === 0x21) ports.set(part, data[0]!);
      if (kind === 0xc0) inForce.set(place, data[0]!);
      if (kind === 0x90) played.set(part, `${channel === 9 ? 'drums' : 'notes'} ${inForce.get(place)}`);
    }
    expect([...played.values()]).toEqual(parts.map(({ drum, program }) => `${drum ? 'drums' : 'notes'} ${program}`));
  },
);

/** Works by the catalog's fictional composers. In the lists, each line is "title: description". */

import type { Draft } from './completeScore';

/**
 * The lists below begin and end with a line break. Without trim, both would become rows with an
 * empty title, as a blank line inside a list would.
 */
const rows = (text: string) =>
  text
    .trim()
    .split('\n')
    .map((line) => {
      // Only the first two pieces are kept, so neither a title nor a description may contain a
      // colon followed by a space. A line without one gets an empty description.
      const [title = '', description = ''] = line.split(': ');
      return { title, description };
    });

/**
 * The position in this list counts: the first line becomes No. 1 with dice number 0, the last one
 * No. 22 with dice number 21. Inserting or moving a line renumbers the works after it and gives
 * them other pieces.
 */
const winterEvenings = rows(`
The Lantern: Somebody has to light the way. Start the book here.
First Snow: Light feet, please. It is only a centimetre deep.
Sleigh Bells: The repeated notes are the harness, the rests are the bends in the road.
The Old Ballroom: The floor creaks on the second beat. Keep it in.
Frost Flowers: Grows from the left edge of the window to the right.
Candlelight: Play it so that the flame doesn’t move.
Silver Buckles: Polished, proud, and a little tight across the instep.
By the Fire: One for slippers.
Masked Guests: Who is hiding in the middle section? Nobody will tell.
The Amber Necklace: Each bead a sixteenth. Don’t break the string.
Northern Star: Look up at the high note and stay there a moment.
The Long Staircase: The grand entrance, seen from the top step.
Velvet Gloves: No accents at all. I mean it.
The Clockmaker: He dances, but he counts.
Hoarfrost: Short notes, cold air.
The Empty Chair: For the one who always led the first dance.
Mulled Wine: Gets warmer with every repeat.
The Fur Coat: Heavy on the shoulders, light at the hem.
Skaters: Long strokes, then a turn.
Embers: The dancers have gone to get their coats. The band plays one more.
Dawn on the Terrace: Blue light, cold coffee, tired musicians.
The Last Carriage: Good night, and mind the ice.
`);

/**
 * These 23 lines continue the dice numbers of the winter pieces, from 22 to 44.
 */
const villageDances = rows(`
Homecoming Polonaise: Played from the church gate to the kitchen door.
The Harvest Queen's Polonaise: She chose the key herself.
Grandmother's Polonaise: She danced it in 1931 and never told us with whom.
Little Polonaise: Small steps for small people.
Polonaise for Two Brothers: They haven’t spoken since spring, but they dance in step.
Polonaise on One String: The other three broke during the wedding.
The Miller's Polonaise: The wheel turns in the accompaniment.
Sunday Polonaise: Clean shirt, slow start.
Polonaise at the Station: The train was late, the band wasn’t.
Farewell Polonaise: Wave with the left hand.
Barefoot Polonaise: For grass.
Polonaise in the Rain: We moved the drums under the lime tree and went on.
The Tailor's Polonaise: Measured twice, cut once.
Polonaise with Owl: She answered after the first repeat. I left a gap for her.
Moonstruck Polonaise: From a night when nobody wanted to go home.
Village Polonaise: The one that all the others come from.
Polonaise of the Cranes: They bow, they leap, they look offended.
The Tin Soldier's Polonaise: Stiff knees, soft heart.
Polonaise for a Birthday: Eighty-eight candles, one for every key.
The Captain's Polonaise: Three hundred kilometres from the sea. Nobody asks.
Wedding Polonaise: Everybody walks, even the aunts.
Polonaise from the Attic: Found under a saddle, minus the last bar. I gave it a new one.
Polonaise of Good Hope: For the opening of the new bridge.
`);

/**
 * These 20 lines have the dice numbers 0 to 19. They don't clash with those of the polonaises,
 * because the form is part of the piece's name: "nocturne 0" and "polonaise 0" differ.
 */
const quietRooms = rows(`
Nocturne for a Sleeping City: Start when the last tram has gone by.
Harbour Nocturne: The buoy rings somewhere in the left hand.
Nocturne with Fireflies: Touch the high notes and let go.
Night Train Nocturne: The wheels keep time, you look out of the window.
Nocturne for Open Windows: Written in August, for whoever is listening across the yard.
Snowed-in Nocturne: No hurry. Nobody is going anywhere.
Nocturne of the Lighthouse: The light comes round once every two bars.
Rain Gutter Nocturne: The rhythm is by the roof, the rest is mine.
Nocturne for Left-over Candles: Ends when they do.
Attic Nocturne: Between the suitcases there is room for one chair.
Nocturne under a Blanket: Knees up, sound down.
The Baker's Nocturne: Half past three, flour on the keys.
Nocturne with Distant Dogs: One barks in G minor, I swear.
Ferry Nocturne: Lean a little with each bar.
Nocturne for a New Moon: You’ll have to play this one in the dark.
Orchard Nocturne: An apple falls just before the end.
Nocturne on Tiptoe: Past the children’s room, third stair creaks.
Nocturne for Late Guests: They said they’d only stay a minute.
Lamplight Nocturne: One lamp, one page, one cup.
Nocturne before Snow: You can smell it in the second half.
`);

/**
 * Picked by the dice number modulo the length of the list, so adding a tonic changes the keys of
 * existing works.
 */
const majors = ['C', 'G', 'D', 'F', 'Bb', 'A', 'Eb'];
const minors = ['A', 'D', 'G', 'E', 'C', 'B'];

/** Returns a piece of the musical dice game. Every third one is in a minor key. */
function byDice(form: 'polonaise' | 'nocturne', dice: number): Pick<Draft, 'notes' | 'isThrown'> {
  // Dice numbers 2, 5, 8 and so on are minor. Number 8 gives minors[8 % 6], so G minor, and number
  // 22 gives majors[22 % 7], so G major.
  const isMinor = dice % 3 === 2;
  const tonics = isMinor ? minors : majors;
  const key = `${tonics[dice % tonics.length]} ${isMinor ? 'minor' : 'major'}`;
  return { notes: { piece: `${form} ${dice}`, key }, isThrown: true };
}

/**
 * The title must come after the spread row to replace the plain one: "The Lantern" becomes "The
 * Lantern, Op. 9 No. 1". The offset of 22 is the length of winterEvenings. If that list grows, the
 * offset must grow with it, or two works get the same dice number and thus the same piece and key.
 */
export const polonaises: Draft[] = [
  ...winterEvenings.map((row, i) => ({
    ...row,
    title: `${row.title}, Op. 9 No. ${i + 1}`,
    artist: 1,
    composition: 1,
    genres: ['Classical'],
    ...byDice('polonaise', i),
  })),
  ...villageDances.map((row, i) => ({
    ...row,
    artist: 4,
    composition: 5,
    genres: ['Folk'],
    ...byDice('polonaise', i + 22),
  })),
];

/**
 * The dice numbers start at 0 again here, and the titles stay as they are in the list.
 */
export const nocturnes: Draft[] = quietRooms.map((row, i) => ({
  ...row,
  artist: 3,
  composition: 4,
  genres: ['Classical'],
  ...byDice('nocturne', i),
}));

/**
 * These name their piece and players directly and have no dice number or key. Both movements of
 * the suite share composition 2. With the 22 winter pieces, 25 works here have artist 1, the
 * number that seed.test.ts expects for artist_id 1.
 */
export const otherOwnWorks: Draft[] = [
  { title: 'Harbour Suite: Gulls', artist: 1, composition: 2, notes: { piece: 'gulls', players: ['flute', 'piano'] } },
  {
    title: 'Harbour Suite: The Crane Driver',
    artist: 1,
    composition: 2,
    notes: { piece: 'the-crane-driver', players: ['piano'] },
  },
  {
    title: 'The Linden Street Song',
    artist: 1,
    composition: 3,
    notes: { piece: 'the-linden-street-song', players: ['voice', 'piano'] },
  },
];

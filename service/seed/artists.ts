/*
 * Holds the seed's artists and compositions, and finds the ids of both from the title of a piece.
 * The lists and maps are built once, as the module loads, and each step reads the one before:
 * artists, their ids by name, compositions, compositions by name. A `const` moved below the step
 * that reads it would throw during loading. Pieces are linked by exact composer and title strings,
 * so a renamed artist or piece loses its link without an error.
 */
import type { Artist, Composition } from '../records';
import { getPieceHeader, getPieceNames } from './music/pieces';

/**
 * The default `[]` is created anew for each call, so artists without websites don't share one
 * array.
 */
const artist = (id: number, name: string, bio = '', websites: string[] = []): Artist => ({ id, name, bio, websites });
const composition = (id: number, name: string, of: number, bio = ''): Composition => ({
  id,
  name,
  artist: of,
  bio,
  websites: [],
});

/**
 * The ids carry meaning: `knownWorks` takes only artists from 10 up, so a composer added with an
 * id from 5 to 9 would get no compositions from the pieces. Names must equal the `composer` of a
 * piece to the letter, accents included, and must be unique, because the map below keeps only the
 * last id for a name.
 */
export const allSeedArtists: Artist[] = [
  artist(
    1,
    'Elias Wendelin',
    'Elias Wendelin grew up above a dance hall in a harbour town and learned the piano by watching the feet below. He writes for players who have a free evening and a good friend to play for.',
    ['https://wendelin.example', 'https://harbour-music.example/wendelin'],
  ),
  artist(2, 'Orla Finnemore'),
  artist(
    3,
    'Clara Montreve',
    'Clara Montreve composes at night, at a piano with the practice pedal down, and tries every piece on her neighbours.',
  ),
  artist(4, 'Ludomir Zawrat', 'Fiddler, bandleader and collector of village dances, which he returns a little changed.'),
  artist(
    10,
    'Johann Sebastian Bach',
    'Organist and cantor, 1685 to 1750. He taught his children with pieces that the world still practises.',
  ),
  artist(11, 'Ludwig van Beethoven', 'Pianist and composer, 1770 to 1827. He went on writing when he could no longer hear.'),
  artist(
    12,
    'Wolfgang Amadeus Mozart',
    'Composer, 1756 to 1791. He toured Europe as a child and wrote more than six hundred works.',
  ),
  artist(13, 'Pyotr Ilyich Tchaikovsky', 'Composer, 1840 to 1893, of ballets, symphonies and melodies that nobody forgets.'),
  artist(14, 'Johannes Brahms', 'Pianist and composer, 1833 to 1897. He burned what he thought not good enough.'),
  artist(15, 'Edvard Grieg', 'Composer, 1843 to 1907, who brought the dances of Norway into the concert hall.'),
  artist(16, 'Antonín Dvořák', 'Violist and composer, 1841 to 1904. His best-known symphony was written in New York.'),
  artist(17, 'Scott Joplin', 'Pianist and composer, about 1868 to 1917, the king of ragtime.'),
  artist(18, 'Traditional', 'Nobody knows who sang it first. Everybody who sang it after that has changed it a little.'),
  artist(19, 'Antonio Vivaldi', 'Violinist and priest, 1678 to 1741, with red hair and five hundred concertos.'),
  artist(20, 'Joseph Haydn', 'Composer, 1732 to 1809. He had an orchestra far from everywhere, and so became original.'),
  artist(21, 'Felix Mendelssohn', 'Pianist, conductor and composer, 1809 to 1847, who also brought Bach back to the concert hall.'),
  artist(22, 'Gioachino Rossini', 'Composer, 1792 to 1868, of 39 operas in 19 years. Then he mostly cooked.'),
  artist(23, 'Richard Wagner', 'Composer, 1813 to 1883, of very long operas with a few very short tunes that everybody knows.'),
  artist(24, 'Johann Pachelbel', 'Organist, 1653 to 1706. One of his canons slept for two and a half centuries.'),
  artist(25, 'Johann Strauss II', 'Violinist and composer, 1825 to 1899, of some four hundred waltzes, polkas and marches.'),
  artist(26, 'Jacques Offenbach', 'Cellist and composer, 1819 to 1880, of nearly a hundred operettas.'),
  artist(27, 'Gustav Holst', 'Trombonist, teacher and composer, 1874 to 1934. He wrote "The Planets" at weekends.'),
  artist(28, 'Stephen Foster', 'Songwriter, 1826 to 1864, the first in America to live from his songs, though not well.'),
  artist(29, 'Lowell Mason', 'Church musician, 1792 to 1872, who brought singing lessons into American schools.'),
  artist(30, 'Franz Xaver Gruber', 'Village teacher and organist, 1787 to 1863, who needed a song for one evening.'),
  artist(31, 'William Henry Monk', 'Organist, 1823 to 1889. It is said that his evening hymn took him ten minutes.'),
  artist(32, 'James Lord Pierpont', 'Organist and songwriter, 1822 to 1893, and a friend of fast sleighs.'),
  artist(33, 'Christian Petzold', 'Organist in Dresden, 1677 to 1733, whose best-known minuet was long taken for somebody else’s.'),
  artist(34, 'Loys Bourgeois', 'Singing master in Geneva, about 1510 to 1559, once jailed for changing tunes without a licence.'),
  artist(35, 'John Francis Wade', 'Copyist of music, about 1711 to 1786, with a beautiful hand.'),
  artist(36, 'George R. Poulton', 'Music teacher and songwriter, 1828 to 1867.'),
  artist(37, 'Daniel Kelley', 'Carpenter and fiddler in Kansas, 1843 to 1905.'),
  artist(38, 'James R. Murray', 'Editor of song books, 1841 to 1905.'),
  artist(39, 'Anonymous', 'Has written more than everybody else together.'),
];

/**
 * Must stand above `allSeedCompositions`, whose initializer calls `knownWorks`, which reads this
 * map.
 */
const artistIds = new Map(allSeedArtists.map(({ id, name }) => [name, id]));

/** Creates a composition for each piece by a real artist (id 10 or higher). All arrangements of the piece share it. */
function knownWorks(): Composition[] {
  // Keyed by title, and local to this function: it hides the `works` map further down, which
  // doesn't exist yet when this runs.
  const works = new Map<string, Composition>();
  for (const { title, composer, description } of getPieceNames().map(getPieceHeader)) {
    const of = artistIds.get(composer);
    // Skips composers who aren't in the list (`of` is undefined) and those below 10, whose
    // compositions are written by hand. The size is read before the new entry goes in, so the
    // first work gets 101 and the next new title 102, while skipped pieces use up no number. The
    // first piece with a title decides its artist and description. Ids follow the order of the
    // pieces, so a piece inserted early shifts the ids after it.
    if (of && of >= 10 && !works.has(title)) works.set(title, composition(101 + works.size, title, of, description));
  }
  return [...works.values()];
}

/**
 * Ids written by hand must stay below 101, where `knownWorks` starts to count.
 */
export const allSeedCompositions: Composition[] = [
  composition(
    1,
    'Polonaises for Winter Evenings',
    1,
    'Twenty-two dances for the dark months, from the first lantern to the last carriage home.',
  ),
  composition(2, 'Harbour Suite', 1),
  composition(3, 'Songs from Linden Street', 1),
  composition(4, 'Nocturnes for Quiet Rooms', 3, 'Short pieces for the hour when the neighbours sleep.'),
  composition(5, 'The Village Dance Book', 4),
  ...knownWorks(),
];

/**
 * Should two compositions share a name, the later one wins, so a known work would hide one written
 * by hand.
 */
const works = new Map(allSeedCompositions.map((work) => [work.name, work]));

/** Finds the artist and the composition for the title of a piece, if they are known. */
export function getArtistAndComposition(title: string): { artist?: number; composition?: number } {
  // 'Harbour Suite' gives artist 1 and composition 2. For an unknown title both fields are absent,
  // even if the composer is in the list.
  const work = works.get(title);
  return work ? { artist: work.artist, composition: work.id } : {};
}

/*
 * Replies with the details of one artist or one composition from the catalogue, or with an error
 * if the id is unknown. Scores are counted among those that `getVisibleScores` returns, so two
 * viewers can get different numbers for the same entry.
 */
import { catalogueData } from '../../catalogueData';
import { notFound } from '../../http/errorResponses';
import { type Viewer, createRouter } from '../../http/request';
import { getVisibleScores } from '../objects';

export const artistRoutes = createRouter();

/**
 * Artists share the picture folders with users; the `artist-` prefix keeps artist 5 apart from
 * user 5.
 */
const getImageUrls = (id: number, { origin }: Viewer) => ({
  avatar_image: `${origin}/files/avatars/artist-${id}.svg`,
  cover_image: `${origin}/files/covers/artist-${id}.svg`,
});

artistRoutes.get('/artist/info', (c) => {
  const artist = catalogueData.artists.get(c.var.params.id('id'));
  if (!artist) throw notFound('Artist');
  const { id, name, bio, websites } = artist;
  // Includes compositions without a visible score, so `songs` can be higher than `scores`.
  const compositions = [...catalogueData.compositions.values()].filter((composition) => composition.artist === id);
  return c.json({
    id,
    name,
    ...getImageUrls(id, c.var),
    counters: {
      scores: getVisibleScores(c.var).filter((score) => score.artist === id).length,
      songs: compositions.length,
    },
    songs: compositions.map((composition) => ({ id: composition.id, name: composition.name })),
    bio,
    websites,
  });
});

artistRoutes.get('/song/info', (c) => {
  const composition = catalogueData.compositions.get(c.var.params.id('id'));
  if (!composition) throw notFound('Composition');
  const { id, name, bio, websites } = composition;
  // Relies on the catalogue containing the artist of each composition; otherwise, reading
  // `artist.id` below would throw.
  const artist = catalogueData.artists.get(composition.artist)!;
  return c.json({
    id,
    name,
    avatar_image: getImageUrls(artist.id, c.var).avatar_image,
    counters: { scores: getVisibleScores(c.var).filter((score) => score.composition === id).length },
    artist: { id: artist.id, name: artist.name },
    bio,
    websites,
  });
});

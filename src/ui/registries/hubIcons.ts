/*
 * Lists the picture file for each hub icon.
 */
import { assetSources } from './assetSource';

/**
 * File names don't follow from the keys: `hubPopular` is `blue-star.png` and `hubString` is
 * `strings.png`. A renamed file has to change here too, as a test compares the listed names with
 * `assets/custom`.
 */
export const hubIcons = assetSources({
  hubForYou: 'hub_for_you.png',
  hubPopular: 'blue-star.png',
  hubChristmas: 'christmas.png',
  hubElectronics: 'electronics.png',
  hubFolk: 'folk.png',
  hubGuitar: 'hub_guitar.png',
  hubHalloween: 'halloween.png',
  hubKeyboard: 'keyboard.png',
  hubMarchingPercussion: 'marching-percussion.png',
  hubPercussion: 'percussion.png',
  hubPianoCourses: 'piano_courses.png',
  hubSaxophone: 'saxophone.png',
  hubString: 'strings.png',
  hubTrumpet: 'trumpet.png',
  hubVideoGameAndTv: 'videogameandtv.png',
  hubVoice: 'voice.png',
  hubWoodwinds: 'woodwinds.png',
  hubBrass: 'brass.png',
  hubNewForYou: 'new-for-you.png',
  hubDisney: 'disney.png',
  hubKivoClass: 'kivoclass.png',
});

export type HubIconName = keyof typeof hubIcons;

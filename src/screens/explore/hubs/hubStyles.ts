/*
 * Maps the service's hub data to what the app displays: an icon key to the name of a bundled icon,
 * and an English title to its translation. Both lookups tolerate unknown hubs, by returning
 * undefined or the original title.
 */
import { translate, type TranslationKey } from '@/locale';
import type { HubListItem } from '@/records/hubs';
import type { AssetIconName } from '@/ui';

const icons: Record<string, AssetIconName> = {
  'icon-new-for-you': 'ic_hub_new_for_you',
  'icon-top-100-view': 'ic_hub_popular',
  'icon-selected-for-you': 'ic_hub_for_you',
  'icon-piano': 'ic_hub_piano',
  'icon-videogameandtv': 'ic_hub_video_game_tv',
  'icon-strings': 'ic_hub_strings',
  'icon-woodwinds': 'ic_hub_woodwings',
  'icon-saxophone': 'ic_hub_saxophone',
  'icon-trumpet': 'ic_hub_trumpet',
  'icon-guitar': 'ic_hub_guitar',
  'icon-voice': 'ic_hub_voice',
  'icon-keyboard': 'ic_hub_keyboard',
  'icon-percussion': 'ic_hub_percussion',
  'icon-marching-percussion': 'ic_hub_marching_percussion',
  'icon-brass': 'ic_hub_brass',
  'icon-electronics': 'ic_hub_electronics',
  'icon-folk': 'ic_hub_folk',
  'icon-disney': 'ic_hub_disney',
  kivoclass: 'ic_hub_kivoclass',
};

/**
 * The own-property check keeps a key such as "constructor" from returning something inherited from
 * `Object.prototype`.
 */
export const getHubIcon = (key: string) => (Object.hasOwn(icons, key) ? icons[key] : undefined);

/** Translates the title of a hub, or returns the service's English title if the app has no translation. */
export function getHubTitle({ title }: Pick<HubListItem, 'title'>) {
  const translation = translate(`hub_${title.toLowerCase()}.title` as TranslationKey);
  // A failed lookup is recognized by the word "missing" in the returned text. Translated hub
  // titles therefore must not contain that word in lowercase.
  return translation.includes('missing') ? title : translation;
}

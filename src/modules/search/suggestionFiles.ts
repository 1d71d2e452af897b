import { http } from '@platform';
import { buildTimeConfig } from '@/core';

/**
 * Loads search suggestions from the static file for the first five characters, such as "m/moonl.js". Throws if there is
 * no such file. Resolves to undefined if the file has no list.
 */
export async function requestSuggestionFile(folder: 'suggestions' | 'ebook_suggestions', text: string) {
  const characters = Array.from(text.toLowerCase()).slice(0, 5).map(encodeURIComponent);
  const path = `/static/vellora/search/${folder}/${characters[0]}/${characters.join('')}.js`;
  const response = await http.request(buildTimeConfig.webHost + path);
  if (!response.ok) throw response;
  const { suggestions } = (await response.json()) as { suggestions?: unknown };
  return Array.isArray(suggestions) ? suggestions.map(String) : undefined;
}

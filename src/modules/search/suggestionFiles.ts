import { http } from '@platform';
import { buildConfig } from '@/core';

/**
 * Completions lie on the web host as plain files, one for every beginning of up to five characters: "m/moonl.js".
 * Throws when there is no such file; a file may lack the list.
 */
export async function requestSuggestionFile(folder: 'suggestions' | 'ebook_suggestions', text: string) {
  const characters = Array.from(text.toLowerCase()).slice(0, 5).map(encodeURIComponent);
  const path = `/static/vellora/search/${folder}/${characters[0]}/${characters.join('')}.js`;
  const response = await http.request(buildConfig.webHost + path);
  if (!response.ok) throw response;
  const { suggestions } = (await response.json()) as { suggestions?: unknown };
  return Array.isArray(suggestions) ? suggestions.map(String) : undefined;
}

/*
 * Turns a score into translated lines of title and value, with the shared music facts placed
 * between the creation date and the privacy and license.
 */
import { translate } from '@/locale';
import { legacyUtils } from '@/records/legacyUtils';
import { getLicenseTitle, getPrivacyTitle } from '@/records/scoreTitles';
import type { VLScore } from '@/records/VLScore';
import { type Fact, getMusicFacts } from './scoreFacts';

/** What is known of a score, line by line. */
export function getInfoLines(score: VLScore) {
  const facts: Fact[] = [
    ['score_action_sheet.created', score.dateCreated ? legacyUtils.formatTimestamp(score.dateCreated) : null],
    ...getMusicFacts(score),
    ['score_action_sheet.privacy', getPrivacyTitle(score.privacy)],
    ['score_action_sheet.license', getLicenseTitle(score.license)],
  ];
  // Drops every falsy value, so a count of 0 or an empty text gives no line, whereas
  // getScoreMetadataRows would show "0" or an empty value.
  return facts
    .filter(([, value]) => value)
    .map(([title, value]) => ({ title: translate(title), value: String(value) }));
}

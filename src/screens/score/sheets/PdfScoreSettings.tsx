import { ScoreScreenSheet } from './ScoreScreenSheet';
import { PageLayoutSection } from './viewSections';

/** Settings of a PDF score, which only has a page layout to choose. */
export const PdfScoreSettings = () => (
  <ScoreScreenSheet openEvent="presentScorePdfSettings" title="Settings" content={PageLayoutSection} />
);

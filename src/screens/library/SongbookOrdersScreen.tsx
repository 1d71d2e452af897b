/*
 * Shows the order scores of the songbook store, or a hint if there are none. The screen requests
 * nothing itself, so its content changes with the store alone, and a tapped row is handed to
 * openLibraryScore.
 */
import { translate } from '@/locale';
import { songbookStoreChunk } from '@/modules/score/saved/songbookStoreChunk';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { useValues } from '@/store';
import { EmptyList, ScreenLayoutWrapperElement } from '@/ui';
import { EmptyStateContainer } from './EmptyStateContainer';
import { openLibraryScore } from './openLibraryScore';

/** List of the purchased scores that are saved on the device. */
export default function SongbookOrdersScreen() {
  // useValues returns an array in the order of its selectors, so even a single value has to be
  // destructured.
  const [scores] = useValues([songbookStoreChunk.props.getOrderScores]);
  return (
    <ScreenLayoutWrapperElement>
      {scores.length ? (
        <SectionedScoreList scores={scores} onItemPress={openLibraryScore} />
      ) : (
        <EmptyStateContainer>
          <EmptyList
            icon="songBookIcon"
            heading={translate('library.songbook.title')}
            subscription={translate('library.songbook.desc_order')}
          />
        </EmptyStateContainer>
      )}
    </ScreenLayoutWrapperElement>
  );
}

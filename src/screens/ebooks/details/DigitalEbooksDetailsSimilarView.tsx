/*
 * Shows a shelf of similar songbooks below the details. Both the list and the ID for the full list
 * come from the chunk, so the component takes no props.
 */
import { useDigitalEbookDetailsChunk } from '@/modules/ebooks/details/detailsChunk';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useValues } from '@/store';
import { CommonTouchable } from '@/ui';
import { DigitalEbookCoverView } from '../shared/DigitalEbookCoverView';
import { EbookShelf } from '../shared/EbookShelf';
import { openEbook } from '../shared/openEbook';
import { HeadingWithChevron } from './detailsTexts';

/**
 * Used for the shelf's items and the covers alike, so they can't drift apart.
 */
const coverSize = { width: 120, height: 160 };

export function DigitalEbooksDetailsSimilarView() {
  const { props } = useDigitalEbookDetailsChunk();
  const [ebookId, similarEbooks] = useValues([props.getEbookId, props.getSimilarEbooks]);
  const { navigate } = useAppNavigation();
  // An empty list hides the heading too. The return has to stay below the hooks, because the list
  // can fill later and React needs the same hooks on every render.
  if (!similarEbooks.length) return null;

  return (
    <>
      <HeadingWithChevron
        title="ebooks.you_may_also_like"
        onPress={() => navigate(Screen.ebooksSimilarScreen, { ebookId })}
      />
      <EbookShelf
        ebooks={similarEbooks}
        itemSize={coverSize}
        gap={8}
        renderEbook={(ebook) => (
          <CommonTouchable
            testID="ebook-cover"
            aria-label={ebook.name}
            onPress={() => void openEbook(ebook, Screen.ebookDetails)}
          >
            <DigitalEbookCoverView uri={ebook.image_cover_url} style={coverSize} />
          </CommonTouchable>
        )}
      />
    </>
  );
}

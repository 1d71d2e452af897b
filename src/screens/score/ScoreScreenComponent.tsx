import type { RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { useNavigationState } from '@react-navigation/native';
import { useRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useValues } from '@/store';
import { colors } from '@/ui';
import { ScoreDetailsContainer } from './controls/ScoreDetailsContainer';
import { ScoreScreenHeader } from './header/ScoreScreenHeader';
import { ScoreLoadingPlaceholder } from './ScoreLoadingPlaceholder';
import type { ViewerSource } from './useFetchScore';
import { InteractiveScoreContainer } from './viewers/InteractiveScoreContainer';
import { PdfScoreViewerContainer } from './viewers/PdfScoreViewerContainer';

interface Props {
  source?: ViewerSource;
  /** The current page, or 0 before the first load. A viewer returns to it when it's mounted again. */
  currentPageRef: RefObject<number>;
}

const viewers = { interactive: InteractiveScoreContainer, pdf: PdfScoreViewerContainer };
const engineScreens: string[] = [Screen.score, Screen.autogradeScreen];

/** Returns whether another score or practice mode is on top of this screen. If so, it needs the only engine. */
function useIsCovered() {
  const { key } = useRoute();
  return useNavigationState(({ routes }) => routes.findLast(({ name }) => engineScreens.includes(name))?.key !== key);
}

export function ScoreScreenComponent({ source, currentPageRef }: Props) {
  const isCovered = useIsCovered();
  const [isSuccessLoading] = useValues([scoreStoreChunk.props.getIsSuccessLoading]);
  const Viewer = source && viewers[source.type];
  return (
    <View style={styles.screen}>
      {Viewer && !isCovered && <Viewer source={source} currentPageRef={currentPageRef} />}
      <ScoreLoadingPlaceholder isLoading={!isSuccessLoading} />
      <ScoreScreenHeader />
      <ScoreDetailsContainer />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, overflow: 'hidden', backgroundColor: colors.white } });

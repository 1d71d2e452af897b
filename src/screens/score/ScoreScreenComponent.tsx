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
  /**
   * Index of the first bar in view, or page of a PDF. Undefined before the first load. A viewer returns there when it's
   * mounted again.
   */
  position?: number;
  onMove: (position: number) => void;
}

const viewers = { interactive: InteractiveScoreContainer, pdf: PdfScoreViewerContainer };
const engineScreens: string[] = [Screen.score, Screen.autogradeScreen];

/** Returns whether another score or practice mode is on top of this screen. If so, it needs the only engine. */
function useIsCovered() {
  const { key } = useRoute();
  return useNavigationState(({ routes }) => routes.findLast(({ name }) => engineScreens.includes(name))?.key !== key);
}

export function ScoreScreenComponent({ source, position, onMove }: Props) {
  const isCovered = useIsCovered();
  const [isSuccessLoading] = useValues([scoreStoreChunk.props.getIsSuccessLoading]);
  const Viewer = source && viewers[source.type];
  return (
    <View style={styles.screen}>
      {Viewer && !isCovered && <Viewer source={source} position={position} onMove={onMove} />}
      <ScoreLoadingPlaceholder isLoading={!isSuccessLoading} />
      <ScoreScreenHeader />
      <ScoreDetailsContainer />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, overflow: 'hidden', backgroundColor: colors.white } });

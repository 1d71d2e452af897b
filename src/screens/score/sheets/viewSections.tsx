/** View settings of the score screen. The page layout is reset for each score, the other settings on an app restart. */

import { View } from 'react-native';
import { translate } from '@/locale';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import { ListSectionHeader, RadioButtonGroup, SwitcherListCell, useAppSafeArea } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';

/**
 * These events stand for the taps. `useScoreViewerAnalytics` reports the ones without `_CLICK`
 * when the stored value changes, so don't report those here too.
 */
const { SCORE_SCROLLING_VERTICAL_OFF_CLICK, SCORE_SCROLLING_VERTICAL_ON_CLICK } = AnalyticsEvents;
const { getIsVerticalScroll, getIsHorizontalInLandscape, getIsKeyboardVisible } = scoreStoreChunk.props;

/**
 * Maps a boolean in the store to two radio buttons. The selected key is derived from it on each
 * render, so there is no local selection that could get out of step with the store.
 */
export function PageLayoutSection() {
  const [isVertical] = useValues([getIsVerticalScroll]);
  const { setIsVerticalScroll } = useActions(scoreStoreChunk.actions);
  const { bottom } = useAppSafeArea({ bottom: 32 });
  const title = translate('score.layout_title');
  return (
    <View role="radiogroup" aria-label={title} style={{ paddingBottom: bottom }}>
      <ListSectionHeader title={title} />
      <RadioButtonGroup
        choices={[
          { key: 'horizontal', title: translate('score.layout_title_horizontal') },
          { key: 'vertical', title: translate('score.layout_title_vertical') },
        ]}
        selectedKey={isVertical ? 'vertical' : 'horizontal'}
        onSelect={({ key }) => {
          reportScoreEvent(isVertical ? SCORE_SCROLLING_VERTICAL_OFF_CLICK : SCORE_SCROLLING_VERTICAL_ON_CLICK);
          // 'vertical' is stored as true and 'horizontal' as false, the reverse of the mapping in
          // `selectedKey`.
          setIsVerticalScroll(key === 'vertical');
        }}
      />
    </View>
  );
}

/**
 * Works like the page layout choice, but with its own boolean: true selects 'single-line', false
 * 'standard'. Each choice also carries the event for its selection.
 */
export function LandscapeViewSection() {
  const [isSingleLine] = useValues([getIsHorizontalInLandscape]);
  const { setIsHorizontalInLandscape } = useActions(scoreStoreChunk.actions);
  const title = translate('score.layout_landscape');
  return (
    <View role="radiogroup" aria-label={title}>
      <ListSectionHeader title={title} />
      <RadioButtonGroup
        choices={[
          {
            key: 'single-line',
            title: translate('score.single_line'),
            event: AnalyticsEvents.SCORE_LANDSCAPE_VIEW_SINGLE_LINE_CLICK,
          },
          {
            key: 'standard',
            title: translate('score.standard_title'),
            event: AnalyticsEvents.SCORE_LANDSCAPE_VIEW_STANDARD_CLICK,
          },
        ]}
        selectedKey={isSingleLine ? 'single-line' : 'standard'}
        onSelect={({ key, event }) => {
          // The event comes from the pressed choice and not from the state before the press, so a
          // new choice must bring its own.
          reportScoreEvent(event);
          // Any key other than 'single-line' is stored as false. A third choice would need more
          // than this boolean.
          setIsHorizontalInLandscape(key === 'single-line');
        }}
      />
    </View>
  );
}

/**
 * A single switch needs no radio group or key mapping: the cell hands over the new boolean, which
 * goes to the store as it is.
 */
export function KeyboardSection() {
  const [isVisible] = useValues([getIsKeyboardVisible]);
  const { setIsKeyboardVisible } = useActions(scoreStoreChunk.actions);
  return (
    <>
      <ListSectionHeader title={translate('hub_keyboard.title')} />
      <SwitcherListCell
        title={translate('score.keyboard_title')}
        switchValue={isVisible}
        onSwitchChange={(value) => {
          // The same event is sent for on and off. The direction is told by SCORE_KEYBOARD_SHOW
          // and SCORE_KEYBOARD_CLOSE, which `useScoreViewerAnalytics` reports once the score has
          // loaded.
          reportScoreEvent(AnalyticsEvents.SCORE_SETTINGS_TOGGLE_KEYBOARD);
          setIsKeyboardVisible(value);
        }}
      />
    </>
  );
}

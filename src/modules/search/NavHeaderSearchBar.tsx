import { useEffect, useRef } from 'react';
import { Keyboard, type LayoutChangeEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { translate } from '@/locale';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { brandColors, layout } from '@/ui';
import { FiltersIconButton } from './FiltersIconButton';
import { SearchInputContainer, type SearchInputProps } from './SearchInputContainer';

interface Props extends SearchInputProps {
  /** Called when the filter button is tapped. Without it, there is no button. */
  openFilterScreen?: () => void;
  /** Whether the button opens the sort orders instead of filters. */
  isSorting?: boolean;
  filtersApplied?: number;
  /** Whether the user has opened the filters before. If not, a dot marks them as new. */
  isFilterWasOpen?: boolean;
  style?: StyleProp<ViewStyle>;
  onLayout?: (event: LayoutChangeEvent) => void;
}

/** Search field at the top of a list, with an optional filter button. */
export function NavHeaderSearchBar({
  openFilterScreen,
  isSorting,
  filtersApplied,
  isFilterWasOpen = false,
  style,
  onLayout,
  ...searchProps
}: Props) {
  const hadBadgeOnMount = useRef(!isFilterWasOpen);
  useEffect(() => {
    if (hadBadgeOnMount.current) reportEvent(AnalyticsEvents.SEARCH_BADGE_SHOW, { type: 'official' });
  }, []);

  return (
    <View onLayout={onLayout} style={[styles.row, style]}>
      <SearchInputContainer {...searchProps} />
      {openFilterScreen && (
        <FiltersIconButton
          testID={searchProps.testID && `${searchProps.testID} filter`}
          label={isSorting ? translate('sorting.title') : undefined}
          onPress={() => {
            Keyboard.dismiss();
            openFilterScreen();
          }}
          filtersApplied={filtersApplied}
          showButtonBadge={!isFilterWasOpen}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    zIndex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingVertical: 20,
    paddingHorizontal: layout.baseMarginFromEdges,
    backgroundColor: brandColors.backgroundDefault,
  },
});

import { type ComponentType, memo, useEffect, useMemo, useState } from 'react';
import { Animated, Platform, View } from 'react-native';
import { timing } from '@/ui/design/controls/motion';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import { InScrollTabView, TabView } from './TabView';

interface TopTab {
  key: string;
  title: string;
  /** The page that the tab opens. */
  component: ComponentType;
}

export interface TopTabBarProps {
  /**
   * The bar keeps its first keys and titles. To change them, for example for another language, give the bar another
   * `key`.
   */
  tabs: readonly TopTab[];
  /** Index of the selected tab. Needed only if the parent stores it. Pass `setIndex`, too. */
  index?: number;
  setIndex?: (index: number) => void;
  /** Set it if the bar is inside a scrolling page. */
  isScrollViewChild?: boolean;
}

/** Tabs at the top of a screen, with the selected tab's page below. */
export const TopTabBar = memo(function TopTabBar({
  tabs,
  index,
  setIndex,
  isScrollViewChild = false,
}: TopTabBarProps) {
  const [titles] = useState(() => new Map(tabs.map(({ key, title }) => [key, title])));
  const pageKeys = useMemo(() => [...titles.keys()], [titles]);
  const pages = useMemo(() => new Map(tabs.map(({ key, component }) => [key, component])), [tabs]);
  const [ownIndex, setOwnIndex] = useState(0);
  const selected = index ?? ownIndex;
  const select = (position: number) => {
    if (position !== selected) (setIndex ?? setOwnIndex)(position);
  };
  const isEnlarged = useHasLargeTexts();
  const styles = useStyles({ isEnlarged });
  const Pages = isScrollViewChild ? InScrollTabView : TabView;

  return (
    <>
      <View role="tablist" style={styles.bar}>
        {pageKeys.map((key, position) => {
          const isActive = position === selected;
          const press = () => select(position);
          return (
            <PressableOpacity
              key={key}
              role="tab"
              aria-selected={isActive}
              onPress={press}
              onLongPress={press}
              style={[styles.tab, isEnlarged && isActive && styles.underlined]}
            >
              <Typography
                variant="buttonSecondary"
                color={isActive ? 'primary' : 'text'}
                textAlign="center"
                style={styles.label}
              >
                {titles.get(key)}
              </Typography>
            </PressableOpacity>
          );
        })}
        {!isEnlarged && <Indicator index={selected} count={pageKeys.length} />}
      </View>
      <Pages pageKeys={pageKeys} pages={pages} index={selected} onIndexChange={select} />
    </>
  );
});

/** The line under the selected tab. */
function Indicator({ index, count }: { index: number; count: number }) {
  const styles = useStyles({ isEnlarged: false });
  const [position] = useState(() => new Animated.Value(index));
  const [width, setWidth] = useState(deprecatedVars.deviceWidth);
  useEffect(() => {
    const slide = timing(position, {
      toValue: index,
      duration: 200,
      useNativeDriver: Platform.OS !== 'web',
    });
    slide.start();
    return () => slide.stop();
  }, [index, position]);
  return (
    <View
      pointerEvents="none"
      style={styles.indicatorTrack}
      onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
    >
      <Animated.View
        style={{
          width: `${100 / count}%`,
          alignItems: 'center',
          transform: [{ translateX: Animated.multiply(position, width / count) }],
        }}
      >
        <View style={[styles.indicator, { width: (width - 4 * MARGIN) / count }]} />
      </Animated.View>
    </View>
  );
}

const MARGIN = 16;

const useStyles = makeStyles(({ colors, spacing }, { isEnlarged }: { isEnlarged: boolean }) => ({
  bar: { flexDirection: isEnlarged ? 'column' : 'row', minHeight: 55, backgroundColor: colors.bgMain },
  tab: {
    // Enlarged tabs are stacked, each as high as its text.
    flex: isEnlarged ? undefined : 1,
    justifyContent: 'center',
    paddingVertical: spacing.s,
    paddingHorizontal: spacing.xs,
  },
  label: { paddingBottom: isEnlarged ? 0 : spacing.s },
  underlined: { borderBottomWidth: 2, borderColor: colors.primary },
  indicatorTrack: { position: 'absolute', left: 0, right: 0, bottom: spacing.sm },
  indicator: { height: 2, backgroundColor: colors.primary },
}));

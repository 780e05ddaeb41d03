import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { CommonActions } from '@react-navigation/native';
import { memo } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { getMaxLineScale } from '@/ui/design/controls/titleScale';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import { Tooltip } from '@/ui/shared/tooltip/Tooltip';
import { TabEnvTag } from './TabEnvTag';
import { type TabName, tabTable } from './tabTable';

const ICON_SIZE = 24;

type TabBarProps = Pick<BottomTabBarProps, 'state' | 'navigation'>;

/**
 * The tab bar at the bottom. A tab can hide the bar with its `tabBarStyle`, and the App slice's `showTabbar` hides it
 * everywhere.
 */
export const TabBar = memo(function TabBar({ state, navigation }: TabBarProps) {
  const styles = useStyles();
  const isShown = useAppSelector(({ App }) => App.showTabbar);
  const maxGrowth = useMaxGrowth(state.routes.map(({ name }) => name as TabName));
  if (!isShown) return null;
  return (
    <View style={styles.bar} role="tablist">
      <TabEnvTag />
      {state.routes.map((route, index) => (
        <TabBarItem
          key={route.key}
          routeKey={route.key}
          name={route.name as TabName}
          isFocused={index === state.index}
          maxGrowth={maxGrowth}
          navigatorKey={state.key}
          navigation={navigation}
        />
      ))}
    </View>
  );
});

interface TabBarItemProps {
  routeKey: string;
  name: TabName;
  isFocused: boolean;
  /** Maximum font scale of the label. */
  maxGrowth: number;
  navigatorKey: string;
  navigation: TabBarProps['navigation'];
}

const TabBarItem = memo(function TabBarItem({
  routeKey,
  name,
  isFocused,
  maxGrowth,
  navigatorKey,
  navigation,
}: TabBarItemProps) {
  const { t } = useTranslation('components', { keyPrefix: 'tabBar' });
  const hasLargeTexts = useHasLargeTexts();
  const { label, icon: TabIcon, tooltipIds } = tabTable[name];
  const text = t(label);
  const styles = useItemStyles({ share: hasLargeTexts ? getLongestWord(text).length + 1 : 1 });
  const color = isFocused ? 'surfaceAccent' : 'surfaceNeutral';

  function press() {
    const event = navigation.emit({ type: 'tabPress', target: routeKey, canPreventDefault: true });
    if (isFocused || event.defaultPrevented) return;
    // Open the tab with the params that it already has.
    navigation.dispatch({
      ...CommonActions.navigate(name, undefined, { merge: true }),
      target: navigatorKey,
    });
  }

  return (
    <View style={styles.place}>
      <Tooltip id={tooltipIds}>
        <PressableOpacity
          role="tab"
          aria-selected={isFocused}
          // Allow a second press at once: it scrolls the tab that has just opened to the top.
          isOnce={false}
          onPress={press}
          style={styles.item}
        >
          <TabIcon focused={isFocused} color={color} size={ICON_SIZE} />
          <Typography variant="caption1" color={color} textAlign="center" maxFontSizeMultiplier={maxGrowth}>
            {text}
          </Typography>
        </PressableOpacity>
      </Tooltip>
    </View>
  );
});

const useStyles = makeStyles(({ colors, safeAreaInsets }) => ({
  bar: {
    flexDirection: 'row',
    paddingBottom: safeAreaInsets.bottom,
    backgroundColor: colors.surfacePrimaryCard,
  },
}));

/** Returns the longest word of a label. With large texts, tabs with long words get more width than others. */
const getLongestWord = (text: string): string =>
  text.split(' ').reduce((longest, word) => (word.length > longest.length ? word : longest));

/**
 * Returns the largest font scale at which the labels fit side by side. On a small phone the longest words would
 * otherwise overlap.
 */
function useMaxGrowth(tabs: TabName[]): number {
  const { t } = useTranslation('components', { keyPrefix: 'tabBar' });
  const { fontSize } = useTheme().typography.caption1.regular;
  const { width } = useWindowDimensions();
  const words = tabs.map((name) => getLongestWord(t(tabTable[name].label)));
  return Math.min(getMaxLineScale(words.join(' '), fontSize, width), MAX_TEXT_SCALE);
}

const useItemStyles = makeStyles(({ spacing }, { share }: { share: number }) => ({
  place: { flex: share },
  item: { alignItems: 'center', gap: spacing.xs, paddingVertical: spacing.s },
}));

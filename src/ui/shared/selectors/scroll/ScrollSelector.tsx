import { memo } from 'react';
import { View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { adjustable } from '@/ui/shared/adjustable';
import { TAB_GAP } from './tabRow';
import { useTabRow } from './useTabRow';

export interface ScrollSelectorTab {
  id: string;
  title: string;
}

export interface ScrollSelectorProps {
  tabs: readonly ScrollSelectorTab[];
  selectedIndex: number;
  /** Called with the index of the selected text. The parent must pass it back as `selectedIndex`. */
  onTabSelection: (index: number) => void;
  /** Colour of the page's background, into which the texts at both ends fade. */
  backgroundGradientColor?: ColorName;
  accessibilityLabel?: string;
}

/**
 * A row of texts ("tabs"). The selected text is always in the middle, on a rounded background ("pill"). The user moves
 * the row with a drag, a flick or a tap.
 */
const ScrollSelector = memo(function ScrollSelector({
  tabs,
  selectedIndex,
  onTabSelection,
  backgroundGradientColor = 'surfacePrimaryBackground',
  accessibilityLabel,
}: ScrollSelectorProps) {
  const row = useTabRow({ count: tabs.length, selectedIndex, onSelect: onTabSelection });
  const { isMeasured } = row;
  const styles = useStyles({ growth: useTextScale(), backgroundGradientColor, isMeasured });
  return (
    <View
      {...adjustable({
        label: accessibilityLabel,
        now: Math.max(selectedIndex, 0),
        max: Math.max(tabs.length - 1, 0),
        text: tabs[selectedIndex]?.title,
        onChange: row.press,
      })}
      style={styles.root}
    >
      <GestureDetector gesture={row.gesture}>
        <View collapsable={false} onLayout={row.onWindowLayout} style={styles.window}>
          <Animated.View style={[styles.pill, row.pillStyle]} />
          <Animated.View style={[styles.row, row.rowStyle]}>
            {tabs.map(({ id, title }, index) => (
              <View key={id} onLayout={(event) => row.onTabLayout(index, event)} style={styles.tab}>
                <Typography
                  variant="subheadline"
                  mode={index === selectedIndex ? 'medium' : 'regular'}
                  color={index === selectedIndex ? 'textPrimary' : 'textSecondary'}
                  numberOfLines={1}
                >
                  {title}
                </Typography>
              </View>
            ))}
          </Animated.View>
          <View style={[styles.fade, styles.leftFade]} />
          <View style={[styles.fade, styles.rightFade]} />
        </View>
      </GestureDetector>
    </View>
  );
});
export default ScrollSelector;

interface Look {
  growth: number;
  backgroundGradientColor: ColorName;
  isMeasured: boolean;
}

const FADE_WIDTH = 38;

const useStyles = makeStyles(
  ({ breakpoints, colors, spacing }, { growth, backgroundGradientColor, isMeasured }: Look) => {
    const height = breakpoints.selectBreakpointValue({ base: 36, md: 52 }) * growth;
    const background = colors[backgroundGradientColor];
    const fade = (side: 'left' | 'right') => `linear-gradient(to ${side}, ${background}00, ${background})`;
    return {
      root: { width: '100%', height },
      window: { flex: 1, flexDirection: 'row', overflow: 'hidden' },
      pill: {
        position: 'absolute',
        height: '100%',
        borderRadius: height / 2,
        borderWidth: 1,
        borderColor: colors.surfaceV1Probe3,
        backgroundColor: colors.surfaceAccentSecondary,
        opacity: isMeasured ? 1 : 0,
      },
      /** The row is as wide as its tabs, even if that is wider than the screen. */
      row: { flexShrink: 0, flexDirection: 'row', gap: TAB_GAP },
      tab: { flexShrink: 0, justifyContent: 'center', paddingHorizontal: spacing.xs },
      fade: { position: 'absolute', width: FADE_WIDTH, height: '100%', pointerEvents: 'none' },
      leftFade: { left: 0, backgroundImage: fade('left') },
      rightFade: { right: 0, backgroundImage: fade('right') },
    };
  },
);

import { type ComponentRef, memo, useEffect, useRef } from 'react';
import { Platform, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { getLineGrowth } from '@/ui/design/controls/titleGrowth';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_GROWTH, Typography } from '@/ui/design/theme/Typography';
import { adjustable } from '@/ui/shared/adjustable';
import { useStable } from '@/ui/shared/useStable';
import { useWheel } from './useWheel';

export const PICKER_WIDTH = 80;

interface PickerProps {
  items: readonly string[];
  /** With -1 nothing is chosen: the wheel stands before its first item. */
  selectedIndex: number;
  /**
   * Called with the item on which the wheel comes to rest, as soon as the user lets go of it: a user who then presses "Set"
   * gets it, even if the wheel still turns.
   */
  onValueChange: (index: number) => void;
  pickerWidth?: number;
  /** Names the wheel to screen readers. */
  accessibilityLabel?: string;
  /** Its items are texts, and no numbers that rise. */
  isList?: boolean;
}

/** At the ordinary text size. */
export const ROW_HEIGHT = 40;
/** Above and below the middle; large texts leave room for fewer. */
const getReach = (growth: number) => (growth > 1.5 ? 1 : 2);
/** Drawn above and below the middle, so that a quick turn doesn't outrun them. */
const DRAWN = 12;

/** A wheel with a list of texts. It turns alike on a page and in a drawer, which stays where it is. */
export const Picker = memo(function Picker({
  items,
  selectedIndex,
  onValueChange,
  pickerWidth = PICKER_WIDTH,
  accessibilityLabel,
  isList,
}: PickerProps) {
  const growth = useTextGrowth();
  const { fontSize } = useTheme().typography.title2.regular;
  const rowHeight = ROW_HEIGHT * growth;
  const reach = getReach(growth);
  const styles = useStyles({ rowHeight, reach, pickerWidth });
  const wheel = useWheel({ items, selectedIndex, rowHeight, reach, onRest: onValueChange });
  const { middle } = wheel;
  const frame = useMouseWheel(wheel);

  const first = Math.max(0, middle - DRAWN);
  return (
    <View
      ref={frame}
      {...adjustable({
        label: accessibilityLabel,
        now: middle,
        getGoal: wheel.getGoal,
        max: items.length - 1,
        text: items[middle] ?? '–',
        onChange: wheel.turnTo,
        isList,
      })}
      style={styles.frame}
    >
      <View style={styles.window} />
      <GestureDetector gesture={wheel.gesture}>
        <View collapsable={false} style={styles.touchArea}>
          <Animated.View style={wheel.style}>
            {items.slice(first, middle + DRAWN + 1).map((text, place) => {
              const index = first + place;
              // Further off they are fainter, and still readable.
              const opacity = Math.max(0.6, 1 - Math.abs(index - middle) / 5);
              return (
                <View key={text} style={[styles.row, { top: index * rowHeight, opacity }]}>
                  <Typography
                    variant="title2"
                    color="textPrimary"
                    maxFontSizeMultiplier={Math.min(getLineGrowth(text, fontSize, pickerWidth), MAX_GROWTH)}
                  >
                    {text}
                  </Typography>
                </View>
              );
            })}
          </Animated.View>
        </View>
      </GestureDetector>
    </View>
  );
});

/** A mouse's wheel says only that it turns, never that it has stopped. */
const WHEEL_REST_MS = 120;

function useMouseWheel({ roll, land }: Pick<ReturnType<typeof useWheel>, 'roll' | 'land'>) {
  const frame = useRef<ComponentRef<typeof View>>(null);
  const turn = useStable(roll);
  const rest = useStable(land);
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const onWheel = (event: WheelEvent) => {
      // Else the page below would scroll along.
      event.preventDefault();
      turn(event.deltaY);
      clearTimeout(timer);
      timer = setTimeout(rest, WHEEL_REST_MS);
    };
    const element = frame.current as unknown as HTMLElement;
    element.addEventListener('wheel', onWheel, { passive: false });
    return () => {
      clearTimeout(timer);
      element.removeEventListener('wheel', onWheel);
    };
  }, [turn, rest]);
  return frame;
}

interface Look {
  rowHeight: number;
  reach: number;
  pickerWidth: number;
}

const useStyles = makeStyles(({ colors, spacing }, { rowHeight, reach, pickerWidth }: Look) => ({
  frame: { width: pickerWidth, height: (2 * reach + 1) * rowHeight },
  window: {
    position: 'absolute',
    top: reach * rowHeight,
    width: '100%',
    height: rowHeight,
    borderRadius: spacing.s,
    backgroundColor: colors.surfaceTertiaryCard,
  },
  touchArea: { flex: 1, overflow: 'hidden' },
  row: {
    position: 'absolute',
    width: '100%',
    height: rowHeight,
    alignItems: 'center',
    justifyContent: 'center',
  },
}));

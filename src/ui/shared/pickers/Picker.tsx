import { type ComponentRef, memo, useEffect, useRef } from 'react';
import { Platform, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { getMaxLineScale } from '@/ui/design/controls/titleScale';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import { adjustable } from '@/ui/shared/adjustable';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { useWheel } from './useWheel';

export const PICKER_WIDTH = 80;

interface PickerProps {
  items: readonly string[];
  /** Index of the selected item. -1 selects nothing and leaves the place in the middle empty. */
  selectedIndex: number;
  /**
   * Called with the item at which the wheel will stop, as soon as the user releases the wheel. So a user who
   * immediately presses "Set" gets this item, even if the wheel is still turning.
   */
  onValueChange: (index: number) => void;
  pickerWidth?: number;
  /** Accessibility name of the wheel. */
  accessibilityLabel?: string;
  /** Whether the items are a list of texts instead of rising numbers. */
  isList?: boolean;
}

/** Height of a row at the default text size, in points. */
export const ROW_HEIGHT = 40;
/** Number of visible rows above and below the middle. Large texts leave room for fewer. */
const getRowsPerSide = (growth: number) => (growth > 1.5 ? 1 : 2);
/** Number of rendered rows above and below the middle one. Must be high enough for a quick turn. */
const RENDERED_ROWS_PER_SIDE = 12;

/** A wheel that the user turns to select one of several texts. In a drawer, turning it doesn't move the drawer. */
export const Picker = memo(function Picker({
  items,
  selectedIndex,
  onValueChange,
  pickerWidth = PICKER_WIDTH,
  accessibilityLabel,
  isList,
}: PickerProps) {
  const growth = useTextScale();
  const { fontSize } = useTheme().typography.title2.regular;
  const rowHeight = ROW_HEIGHT * growth;
  const rowsPerSide = getRowsPerSide(growth);
  const styles = useStyles({ rowHeight, rowsPerSide, pickerWidth });
  const wheel = useWheel({ items, selectedIndex, rowHeight, rowsPerSide, onRest: onValueChange });
  const { middle } = wheel;
  const frame = useMouseWheel(wheel);

  const first = Math.max(0, middle - RENDERED_ROWS_PER_SIDE);
  return (
    <View
      ref={frame}
      {...adjustable({
        label: accessibilityLabel,
        now: middle,
        getTargetStep: wheel.getGoal,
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
            {items.slice(first, middle + RENDERED_ROWS_PER_SIDE + 1).map((text, place) => {
              const index = first + place;
              // Fade rows that are far from the middle, but keep them readable.
              const opacity = Math.max(0.6, 1 - Math.abs(index - middle) / 5);
              return (
                <View key={text} style={[styles.row, { top: index * rowHeight, opacity }]}>
                  <Typography
                    variant="title2"
                    color="textPrimary"
                    maxFontSizeMultiplier={Math.min(
                      getMaxLineScale(text, fontSize, pickerWidth),
                      MAX_TEXT_SCALE,
                    )}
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

/**
 * If a mouse wheel sends no event for this time (in ms), it counts as stopped, because browsers don't report its stop.
 */
const WHEEL_REST_MS = 120;

function useMouseWheel({ roll, land }: Pick<ReturnType<typeof useWheel>, 'roll' | 'land'>) {
  const frame = useRef<ComponentRef<typeof View>>(null);
  const turn = useStableCallback(roll);
  const rest = useStableCallback(land);
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const onWheel = (event: WheelEvent) => {
      // Keep the page below from scrolling, too.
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
  rowsPerSide: number;
  pickerWidth: number;
}

const useStyles = makeStyles(({ colors, spacing }, { rowHeight, rowsPerSide, pickerWidth }: Look) => ({
  frame: { width: pickerWidth, height: (2 * rowsPerSide + 1) * rowHeight },
  window: {
    position: 'absolute',
    top: rowsPerSide * rowHeight,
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

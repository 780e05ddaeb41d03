import { type ComponentRef, memo, useEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, View } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { adjustable } from '@/ui/shared/adjustable';
import { useStable } from '@/ui/shared/useStable';

export const PICKER_WIDTH = 80;

export interface PickerProps {
  items: readonly string[];
  /** The wheel stands on its first item while this is -1. */
  selectedIndex: number;
  onValueChange: (index: number) => void;
  pickerWidth?: number;
  /** Names the wheel to screen readers. */
  accessibilityLabel?: string;
}

const ROW_HEIGHT = 40;
/** Above and below the middle; large texts leave room for fewer. */
const getReach = (growth: number) => (growth > 1.5 ? 1 : 2);
/** Drawn above and below the middle, so that a quick turn doesn't outrun them. */
const DRAWN = 12;
/** The wheel stands still when it hasn't moved for this long. */
const SETTLE_MS = 120;

/** A wheel with a list of texts. It tells the item on which it comes to rest. */
export const Picker = memo(function Picker({
  items,
  selectedIndex,
  onValueChange,
  pickerWidth = PICKER_WIDTH,
  accessibilityLabel,
}: PickerProps) {
  const growth = useTextGrowth();
  const rowHeight = ROW_HEIGHT * growth;
  const reach = getReach(growth);
  const styles = useStyles({ rowHeight, reach, pickerWidth });
  const isStill = useReduceMotion();

  const start = Math.max(0, selectedIndex);
  const wheel = useRef<ComponentRef<typeof ScrollView>>(null);
  const [middle, setMiddle] = useState(start);
  const turnTo = (index: number, animated = !isStill) =>
    wheel.current?.scrollTo({ y: index * rowHeight, animated });

  /** Where the wheel rests, as far as the owner knows. */
  const rested = useRef(selectedIndex);
  const isHeld = useRef(false);
  const offset = useRef(start * rowHeight);
  const settling = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(settling.current), []);

  const settle = useStable(() => {
    const index = Math.min(Math.max(Math.round(offset.current / rowHeight), 0), items.length - 1);
    if (isHeld.current || index < 0) return;
    if (Math.abs(offset.current - index * rowHeight) > 1) turnTo(index);
    if (index === rested.current) return;
    rested.current = index;
    onValueChange(index);
  });
  const waitForRest = () => {
    clearTimeout(settling.current);
    settling.current = setTimeout(settle, SETTLE_MS);
  };

  const isPlaced = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the wheel turns by itself only to where its owner wants it
  useEffect(() => {
    if (isPlaced.current && selectedIndex === rested.current) return;
    rested.current = selectedIndex;
    turnTo(start, isPlaced.current && !isStill);
    isPlaced.current = true;
  }, [selectedIndex, items, rowHeight]);

  const first = Math.max(0, middle - DRAWN);
  return (
    <View
      {...adjustable({
        label: accessibilityLabel,
        now: middle,
        max: items.length - 1,
        text: items[middle],
        onChange: (index) => turnTo(index, false),
      })}
      style={styles.frame}
    >
      <View style={styles.window} />
      <ScrollView
        ref={wheel}
        {...{ tabIndex: -1 }}
        contentOffset={{ x: 0, y: start * rowHeight }}
        snapToInterval={rowHeight}
        decelerationRate="fast"
        nestedScrollEnabled={true}
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => {
          offset.current = nativeEvent.contentOffset.y;
          setMiddle(Math.min(Math.max(Math.round(offset.current / rowHeight), 0), items.length - 1));
          waitForRest();
        }}
        onScrollBeginDrag={() => {
          isHeld.current = true;
        }}
        onScrollEndDrag={() => {
          isHeld.current = false;
          waitForRest();
        }}
        contentContainerStyle={{ height: (items.length + 2 * reach) * rowHeight }}
      >
        {items.slice(first, middle + DRAWN + 1).map((text, place) => {
          const index = first + place;
          const distance = Math.abs(index - middle);
          return (
            <Pressable
              key={text}
              accessible={false}
              tabIndex={-1}
              onPress={() => {
                turnTo(index);
                // The wheel may stand there already, untouched so far.
                waitForRest();
              }}
              style={[styles.row, { top: (index + reach) * rowHeight, opacity: 1 / (1 + distance) }]}
            >
              <Typography variant="title2" color="textPrimary">
                {text}
              </Typography>
            </Pressable>
          );
        })}
      </ScrollView>
    </View>
  );
});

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
  row: {
    position: 'absolute',
    width: '100%',
    height: rowHeight,
    alignItems: 'center',
    justifyContent: 'center',
  },
}));

import { memo, type ReactElement, useState } from 'react';
import { Animated, Platform, useWindowDimensions, View } from 'react-native';
import { appFrame } from '@/platform/appFrame';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { getPadding } from '@/ui/design/skeleton/measures';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getCoverWidth } from '@/ui/shared/contentCard/coverSizes';
import { useIsPainted } from '@/ui/shared/useIsPainted';

interface Props<Item> {
  data: readonly Item[];
  getKey: (item: Item) => string;
  renderItem: (item: Item) => ReactElement;
  /** `carousel` shows one card in the middle and smaller ones beside it. */
  variant: 'scrolling' | 'carousel';
  /** Space above and below the cards for their shadows. */
  shadowPadding?: number;
  itemWidth?: number;
}

/** Width that is left for the neighbouring cards, on both sides together. */
const PEEK = 70;
const NEIGHBOUR_SCALE = 0.8;

// Makes the carousel stop at a card in browsers, which don't support `snapToInterval`.
const snapInBrowsers = Platform.select({ web: { scrollSnapType: 'x mandatory' } as object });
const snapTarget = Platform.select({ web: { scrollSnapAlign: 'center' } as object });

/**
 * Scrolls to a card that receives the keyboard focus. Browsers don't do that if a part of the card is already visible.
 */
const showFocused = Platform.select({
  web: {
    onFocus({ target, currentTarget }: { target: Element; currentTarget: Element }) {
      // Don't scroll after a press, because the card would move away from the finger.
      if (target.matches(':focus-visible'))
        currentTarget.scrollIntoView({ inline: 'center', block: 'nearest' });
    },
  } as object,
});

export const RecipeCarousel = memo(function RecipeCarousel<Item>({
  data,
  getKey,
  renderItem,
  variant,
  shadowPadding = 0,
  itemWidth: ownWidth,
}: Props<Item>) {
  const theme = useTheme();
  const itemWidth = ownWidth ?? getCoverWidth({ size: 'medium', theme });
  const { width } = useWindowDimensions();
  const isMotionReduced = useReduceMotion();
  const isPainted = useIsPainted();
  const [offset] = useState(() => new Animated.Value(0));
  const [follow] = useState(() =>
    Animated.event([{ nativeEvent: { contentOffset: { x: offset } } }], {
      useNativeDriver: Platform.OS !== 'web',
    }),
  );
  const gap = getPadding({ theme });
  // Whether the app is narrower than its window. Neighbouring cards can't come in from the sides then, so there is no
  // carousel.
  const hasFrame = appFrame.getLeft() > 0;
  const isCarousel = variant === 'carousel' && !hasFrame;
  // Align the first card with the heading. If the app is narrower than its window, the gap between cards is larger than
  // the heading's inset.
  const inset = hasFrame ? theme.spacing.sm : gap;
  const step = isMotionReduced ? itemWidth + gap : width - PEEK;
  const side = (width - step) / 2;

  const scaleOf = (index: number) =>
    offset.interpolate({
      inputRange: [index - 1, index, index + 1].map((place) => place * step),
      outputRange: [NEIGHBOUR_SCALE, 1, NEIGHBOUR_SCALE],
      extrapolate: 'clamp',
    });
  const snapping = isCarousel && {
    onScroll: follow,
    scrollEventThrottle: 16,
    snapToInterval: step,
    decelerationRate: 'fast' as const,
    getItemLayout: (_data: unknown, index: number) => ({ length: step, offset: side + index * step, index }),
  };
  return (
    <Animated.FlatList
      {...snapping}
      key={String(isCarousel)}
      horizontal={true}
      showsHorizontalScrollIndicator={false}
      // The cast is needed because the library's types don't accept a generic item type.
      data={data as readonly never[]}
      keyExtractor={getKey}
      // Render only the visible cards at first. In a carousel, that is one card until the first paint.
      initialNumToRender={isCarousel && !isPainted ? 1 : Math.ceil(width / itemWidth)}
      windowSize={3}
      style={[{ marginTop: -shadowPadding, flexGrow: 0 }, isCarousel && snapInBrowsers]}
      contentContainerStyle={isCarousel ? { paddingHorizontal: side } : { paddingHorizontal: inset, gap }}
      renderItem={({ item, index }) =>
        isCarousel ? (
          <Animated.View
            {...showFocused}
            style={[
              { width: step, alignItems: 'center' },
              snapTarget,
              !isMotionReduced && { transform: [{ scale: scaleOf(index) }] },
            ]}
          >
            {renderItem(item)}
          </Animated.View>
        ) : (
          <View>{renderItem(item)}</View>
        )
      }
    />
  );
}) as <Item>(props: Props<Item>) => ReactElement;

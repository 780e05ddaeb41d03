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
  /** A carousel has one card in its middle, and its neighbours stand back. */
  variant: 'scrolling' | 'carousel';
  /** Room that the cards have above and below for their shadows. */
  shadowPadding?: number;
  /** Of a card in a carousel. */
  itemWidth?: number;
}

/** How far neighbours come in from the sides. */
const PEEK = 70;
const NEIGHBOUR_SCALE = 0.8;

// Browsers know no intervals.
const snapInBrowsers = Platform.select({ web: { scrollSnapType: 'x mandatory' } as object });
const snapTarget = Platform.select({ web: { scrollSnapAlign: 'center' } as object });

/** For browsers a neighbour that comes in from the side is in sight, and the keyboard's focus goes there unseen. */
const showFocused = Platform.select({
  web: {
    onFocus({ target, currentTarget }: { target: Element; currentTarget: Element }) {
      // A press must meet the card where it is.
      if (target.matches(':focus-visible'))
        currentTarget.scrollIntoView({ inline: 'center', block: 'nearest' });
    },
  } as object,
});

/** Recipes side by side. */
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
  const isStill = useReduceMotion();
  const isPainted = useIsPainted();
  const [offset] = useState(() => new Animated.Value(0));
  const [follow] = useState(() =>
    Animated.event([{ nativeEvent: { contentOffset: { x: offset } } }], {
      useNativeDriver: Platform.OS !== 'web',
    }),
  );
  const gap = getPadding({ theme });
  // Beside an app that doesn't fill its window no neighbour could come in from the sides.
  const hasFrame = appFrame.getLeft() > 0;
  const isCarousel = variant === 'carousel' && !hasFrame;
  // There the gap has grown with the cards, but not the heading's inset.
  const inset = hasFrame ? theme.spacing.sm : gap;
  const step = isStill ? itemWidth + gap : width - PEEK;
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
      // The library would take apart the items' types.
      data={data as readonly never[]}
      keyExtractor={getKey}
      // As many as are seen, of which a neighbour only peeks in. The others follow when these are drawn.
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
              !isStill && { transform: [{ scale: scaleOf(index) }] },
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

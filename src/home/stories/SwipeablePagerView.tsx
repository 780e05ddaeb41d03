import {
  Children,
  isValidElement,
  memo,
  type ReactElement,
  type ReactNode,
  type Ref,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { ignoreClick } from '@/platform/gestures';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { PagingCarousel, type PagingCarouselHandle } from '@/ui/shared/carousel/PagingCarousel';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { useSwipeToDismiss } from './useSwipeToDismiss';

export interface SwipeablePagerViewRef {
  /** Does nothing while there are no pages. */
  setPage: (index: number) => void;
  swipeUp: () => void;
  swipeDown: () => void;
}

interface Props {
  ref?: Ref<SwipeablePagerViewRef>;
  /** The pages, each with a key. */
  children: ReactNode;
  /** Shown until there are pages. */
  waiting?: ReactNode;
  startingIndex: number;
  onIndexChange: (index: number) => void;
  /** Called when the user starts or stops dragging or holding the pages. */
  onInteractionStateChange: (isInteracting: boolean) => void;
  /** Called when an upward swipe has moved the pages off the screen. */
  onSwipeUpComplete: () => void;
  /** Called when a downward swipe has moved the pages off the screen. */
  onSwipeDownComplete: () => void;
}

/** Full-screen pages side by side. A swipe up or down moves all of them off the screen. */
export const SwipeablePagerView = memo(function SwipeablePagerView({
  ref,
  children,
  waiting,
  startingIndex,
  onIndexChange,
  onInteractionStateChange,
  onSwipeUpComplete,
  onSwipeDownComplete,
}: Props) {
  const styles = useStyles();
  const pager = useRef<PagingCarouselHandle>(null);
  const [isScrolling, setScrolling] = useState(false);
  const [isGesturing, setGesturing] = useState(false);
  const { gesture, style, leave } = useSwipeToDismiss({
    onGesture(isActive) {
      if (isActive) ignoreClick();
      setGesturing(isActive);
    },
    onDismissed: (direction) => (direction === 'up' ? onSwipeUpComplete() : onSwipeDownComplete()),
  });
  useImperativeHandle(
    ref,
    () => ({
      setPage: (index) => pager.current?.scrollTo(index),
      swipeUp: () => leave('up'),
      swipeDown: () => leave('down'),
    }),
    [leave],
  );

  const isInteracting = isScrolling || isGesturing;
  const notifyInteraction = useStableCallback(onInteractionStateChange);
  useEffect(() => notifyInteraction(isInteracting), [isInteracting, notifyInteraction]);

  const pages = Children.toArray(children).filter(isValidElement);
  return (
    // This gesture handles swipes up and down. In browsers, a sideways swipe scrolls the pages without it.
    <GestureDetector gesture={gesture}>
      <Animated.View style={[styles.screen, style]}>
        {pages.length > 0 ? (
          <PagingCarousel<ReactElement>
            ref={pager}
            items={pages}
            getKey={({ key }) => String(key)}
            renderItem={(page) => page}
            startIndex={startingIndex}
            onScrollStart={() => setScrolling(true)}
            onSnap={(index) => {
              setScrolling(false);
              onIndexChange(index);
            }}
          />
        ) : (
          waiting
        )}
      </Animated.View>
    </GestureDetector>
  );
});

const useStyles = makeStyles(({ colors }) => ({ screen: { flex: 1, backgroundColor: colors.bgMain } }));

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
import { useStable } from '@/ui/shared/useStable';
import { useThrownContent } from './useThrownContent';

export interface SwipeablePagerViewRef {
  /** Does nothing before there are pages. */
  setPage: (index: number) => void;
  swipeUp: () => void;
  swipeDown: () => void;
}

interface Props {
  ref?: Ref<SwipeablePagerViewRef>;
  /** The pages, each with a key. */
  children: ReactNode;
  /** Stands there until there are pages. */
  waiting?: ReactNode;
  startingIndex: number;
  onIndexChange: (index: number) => void;
  /** Whether the content is moved or held. */
  onInteractionStateChange: (isInteracting: boolean) => void;
  /** The content has left through the top. */
  onSwipeUpComplete: () => void;
  /** The content has left through the bottom. */
  onSwipeDownComplete: () => void;
}

/** Full-screen pages side by side, which are thrown off the screen together, up or down. */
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
  const { gesture, style, leave } = useThrownContent({
    onGesture(isActive) {
      if (isActive) ignoreClick();
      setGesturing(isActive);
    },
    onLeft: (way) => (way === 'up' ? onSwipeUpComplete() : onSwipeDownComplete()),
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
  const tellInteraction = useStable(onInteractionStateChange);
  useEffect(() => tellInteraction(isInteracting), [isInteracting, tellInteraction]);

  const pages = Children.toArray(children).filter(isValidElement);
  return (
    // Browsers turn the pages themselves.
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

import { type ComponentRef, type ReactNode, useEffect, useRef, useState } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  ScrollView,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native';
import { getInertProps } from '@/ui/design/controls/drawer/inertProps';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';

interface Props {
  pageKeys: readonly string[];
  renderPage: (page: number) => ReactNode;
  index: number;
  onIndexChange: (index: number) => void;
  /** Whether the user can turn the pages with a finger. If false, only the parent turns them. */
  canSwipe?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Pages side by side, each as wide as the view. */
export function SwipePages({ pageKeys, renderPage, index, onIndexChange, canSwipe = true, style }: Props) {
  const [width, setWidth] = useState(deprecatedVars.deviceWidth);
  const scroller = useRef<ComponentRef<typeof ScrollView>>(null);
  /** The current page, or the one to which an animation is moving. */
  const position = useRef({ index, width });
  const isTurning = useRef(false);
  const isMotionReduced = useReduceMotion();

  useEffect(() => {
    const last = position.current;
    if (last.index === index && last.width === width) return;
    position.current = { index, width };
    isTurning.current = last.width === width;
    scroller.current?.scrollTo({ x: index * width, animated: isTurning.current && !isMotionReduced });
  }, [index, width, isMotionReduced]);

  /** Whether the pages have a size. Nothing can scroll before that. In browsers, covered pages lose their size. */
  const canScroll = useRef(false);
  function place(measured: number) {
    const isFirst = !canScroll.current;
    canScroll.current = measured > 0;
    if (!canScroll.current) return;
    if (measured !== width) setWidth(measured);
    else if (isFirst) scroller.current?.scrollTo({ x: index * width, animated: false });
  }

  function follow({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    // Ignore the scrolling of covered pages: a browser moves them back to the start, but the user hasn't turned them.
    if (nativeEvent.layoutMeasurement.width === 0) return;
    const { x } = nativeEvent.contentOffset;
    if (isTurning.current) {
      // Ignore the pages that the animation passes.
      isTurning.current = Math.abs(x - index * width) > 1;
      return;
    }
    const reached = Math.min(pageKeys.length - 1, Math.max(0, Math.round(x / width)));
    if (reached === position.current.index) return;
    position.current = { index: reached, width };
    onIndexChange(reached);
  }

  return (
    <ScrollView
      ref={scroller}
      horizontal={true}
      pagingEnabled={true}
      scrollEnabled={canSwipe}
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      onScroll={follow}
      onTouchStart={() => {
        isTurning.current = false;
      }}
      onLayout={({ nativeEvent: { layout } }) => place(layout.width)}
      style={style}
    >
      {pageKeys.map((key, page) => (
        <View key={key} {...getInertProps(page !== index)} style={{ width, flexGrow: 1, maxHeight: '100%' }}>
          {renderPage(page)}
        </View>
      ))}
    </ScrollView>
  );
}

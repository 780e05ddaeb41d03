import {
  type ComponentRef,
  type ReactNode,
  type Ref,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, Platform, ScrollView, View } from 'react-native';
import { getHiddenProps } from '@/ui/design/controls/drawer/inertProps';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { makeStyles } from '@/ui/design/theme/makeStyles';

export interface PagingCarouselHandle {
  /** Returns the current page, or the target of a `scrollTo` that is still moving. */
  getCurrentIndex(): number;
  /**
   * Scrolls to a page. Set `isAnimated` to false if only the page's position in the list has changed, so that the user
   * sees no movement.
   */
  scrollTo(index: number, options?: { isAnimated?: boolean }): void;
}

interface Props<Item> {
  ref?: Ref<PagingCarouselHandle>;
  items: readonly Item[];
  getKey: (item: Item) => string;
  renderItem: (item: Item, index: number) => ReactNode;
  startIndex?: number;
  /** Called when the carousel begins to move, by a finger or by `scrollTo`. */
  onScrollStart?: () => void;
  /** Called when the carousel has stopped on a page. */
  onSnap?: (index: number) => void;
}

interface Place {
  index: number;
  /** Scroll position in the last scroll event. */
  x?: number;
  /** Target of a `scrollTo`. Undefined once the carousel has reached the page, or when a finger takes over. */
  target?: number;
  /** Page to which `jump` has moved the carousel. Kept for a moment, so that the position can be corrected. */
  anchor?: number;
  isMoving: boolean;
  isPlaced: boolean;
  isHeld: boolean;
}

/**
 * If there is no scroll event for this time, the carousel has stopped. Browsers don't report the end of scrolling, and
 * phones don't always report it after a slow drag.
 */
const REST_MS = 120;

/** Maximum wait for a requested movement to begin. It may never begin if the page is being laid out at that moment. */
const START_MS = 500;

/** Time after a jump in which a busy browser may still continue an earlier scroll. */
const DRIFT_MS = 5000;

const keySteps: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 };

/** Pages side by side, each as wide as the screen. One of them is visible, but all stay mounted. */
export function PagingCarousel<Item>({
  ref,
  items,
  getKey,
  renderItem,
  startIndex = 0,
  onScrollStart,
  onSnap,
}: Props<Item>) {
  const styles = useStyles();
  const isMotionReduced = useReduceMotion();
  const list = useRef<ComponentRef<typeof ScrollView>>(null);
  const [width, setWidth] = useState(0);
  const [current, setCurrent] = useState(startIndex);
  const place = useRef<Place>({ index: startIndex, isMoving: false, isPlaced: false, isHeld: false });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const drift = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(
    () => () => {
      clearTimeout(timer.current);
      clearTimeout(drift.current);
    },
    [],
  );

  const getGoal = () => place.current.target ?? place.current.anchor ?? place.current.index;
  function scrollTo(index: number, { isAnimated = true } = {}) {
    const target = Math.min(Math.max(index, 0), items.length - 1);
    const isAtTarget = target === place.current.index && !place.current.isMoving;
    Object.assign(place.current, { target, anchor: undefined });
    list.current?.scrollTo({ x: target * width, animated: isAnimated && !isMotionReduced });
    // Wait for the end of the movement. If the carousel is already at the target, report the end at once, because
    // callers wait for it.
    if (width > 0 && !isAtTarget) return awaitRest(START_MS);
    place.current.index = target;
    rest();
  }
  useImperativeHandle(ref, () => ({ getCurrentIndex: getGoal, scrollTo }));
  /** Turns pages with the arrow keys. The browser's own key scrolling only moves a little and then snaps back. */
  function turnPageByKey(event: KeyboardEvent) {
    const by = keySteps[event.key];
    const isOtherShortcut = event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey;
    if (!by || isOtherShortcut || (event.target as Element).matches('input, textarea')) return;
    event.preventDefault();
    scrollTo(getGoal() + by);
  }

  /**
   * Switches scroll snapping in browsers. It is on only while the user scrolls: Chromium crashes a browser tab if a
   * page changes in a list that snaps.
   */
  function setSnapping(isOn: boolean) {
    if (Platform.OS !== 'web') return;
    const box = list.current?.getScrollableNode() as HTMLElement | undefined;
    if (box) box.style.scrollSnapType = isOn ? '' : 'none';
  }
  function rest() {
    clearTimeout(timer.current);
    setSnapping(false);
    const { index, anchor = index, target = anchor, x = index * width } = place.current;
    const isSent = (place.current.target ?? place.current.anchor) !== undefined;
    Object.assign(place.current, { index: target, target: undefined, isMoving: false });
    // Correct the position: a busy phone may have stopped between two pages, and browsers no longer snap.
    if ((isSent || Platform.OS === 'web') && Math.abs(x - target * width) >= 1) jump(target);
    setCurrent(target);
    onSnap?.(place.current.index);
  }
  /**
   * Moves to a page without an animation. A busy browser may add the rest of an earlier scroll, and so miss the page.
   * `anchor` remembers the page, so that the next call of `rest` can correct the position.
   */
  function jump(target: number) {
    list.current?.scrollTo({ x: target * width, animated: false });
    place.current.anchor = target;
    clearTimeout(drift.current);
    drift.current = setTimeout(clearAnchor, DRIFT_MS);
  }
  function clearAnchor() {
    place.current.anchor = undefined;
  }
  function follow({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    if (width === 0) return;
    const { x } = nativeEvent.contentOffset;
    place.current.x = x;
    // Ignore the scroll event of a position that the carousel has set itself.
    if (!place.current.isMoving && Math.abs(x - place.current.index * width) < 1) return;
    place.current.index = Math.max(0, Math.round(x / width));
    const { target } = place.current;
    // Forget the target once it is reached. From now on, the user's scrolling decides which page is current.
    if (target !== undefined && Math.abs(x - target * width) < 1) place.current.target = undefined;
    if (!place.current.isMoving) {
      place.current.isMoving = true;
      onScrollStart?.();
    }
    awaitRest();
  }
  function awaitRest(restMs = REST_MS) {
    clearTimeout(timer.current);
    const { isMoving, target, isHeld } = place.current;
    if (isHeld) return;
    if (isMoving || target !== undefined) timer.current = setTimeout(rest, restMs);
    // If nothing has moved, only switch the snapping off: the user tried to scroll beyond the last page.
    else timer.current = setTimeout(() => setSnapping(false), START_MS);
  }
  /** While a finger holds the carousel, don't treat it as stopped. It may be between two pages. */
  function hold() {
    Object.assign(place.current, { isHeld: true, target: undefined, anchor: undefined });
    awaitRest();
  }
  function release() {
    place.current.isHeld = false;
    awaitRest();
  }
  const holding =
    Platform.OS === 'web'
      ? {
          onTouchStart: hold,
          // Switch snapping on now, not when the touch begins: a press without a movement may change a page, and
          // Chromium crashes if the list snaps then.
          onTouchMove: () => setSnapping(true),
          onTouchEnd: release,
          onTouchCancel: release,
          onWheel({ deltaX }: WheelEvent) {
            if (deltaX === 0) return;
            clearAnchor();
            setSnapping(true);
            awaitRest();
          },
          ...({ onKeyDown: turnPageByKey } as object),
        }
      : { onScrollBeginDrag: hold, onScrollEndDrag: release };
  /** Scrolls to the current page as soon as there is content, and again when the width changes. */
  function takePlace() {
    if (width === 0 || items.length === 0) return;
    if (place.current.isPlaced && place.current.isMoving) return;
    place.current.isPlaced = true;
    setSnapping(false);
    const { index, target = index } = place.current;
    list.current?.scrollTo({ x: target * width, animated: false });
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the position of a page depends on the width
  useEffect(takePlace, [width]);

  return (
    <View style={styles.frame} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <ScrollView
        ref={list}
        horizontal={true}
        pagingEnabled={true}
        showsHorizontalScrollIndicator={false}
        // Receive an event for every frame. Otherwise the carousel would notice too late that the user scrolls on from
        // a page, and would return to it.
        scrollEventThrottle={1}
        onContentSizeChange={() => !place.current.isPlaced && takePlace()}
        onScroll={follow}
        onMomentumScrollEnd={() => place.current.isMoving && !place.current.isHeld && rest()}
        {...holding}
      >
        {width > 0 &&
          items.map((item, index) => (
            <View
              key={getKey(item)}
              style={[styles.page, { width }]}
              // Hide the other pages from screen readers and from the keyboard.
              {...getHiddenProps(index !== current)}
            >
              {renderItem(item, index)}
            </View>
          ))}
      </ScrollView>
    </View>
  );
}

const useStyles = makeStyles(() => ({ frame: { flex: 1 }, page: { flex: 1 } }));

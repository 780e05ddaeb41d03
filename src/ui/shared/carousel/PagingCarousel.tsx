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
import { outOfSight } from '@/ui/design/controls/drawer/outOfReach';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { makeStyles } from '@/ui/design/theme/makeStyles';

export interface PagingCarouselHandle {
  /** The page where it rests, or the one to which `scrollTo` has sent it. */
  getCurrentIndex(): number;
  /** Without an animation where the page has moved, and nobody shall see it turn. */
  scrollTo(index: number, options?: { isAnimated?: boolean }): void;
}

interface Props<Item> {
  ref?: Ref<PagingCarouselHandle>;
  items: readonly Item[];
  getKey: (item: Item) => string;
  renderItem: (item: Item, index: number) => ReactNode;
  startIndex?: number;
  /** It has begun to move, by a finger or by `scrollTo`. */
  onScrollStart?: () => void;
  /** It has come to rest on a page. */
  onSnap?: (index: number) => void;
}

interface Place {
  index: number;
  /** How far it was scrolled when it last said so. */
  x?: number;
  /** Where `scrollTo` has sent it, until it is there or a finger takes over. */
  target?: number;
  /** Where a jump has put it a moment ago. */
  anchor?: number;
  isMoving: boolean;
  isPlaced: boolean;
  isHeld: boolean;
}

/** Browsers don't say when a page has come to rest, and phones don't always when nobody has thrown it. */
const REST_MS = 120;

/** A page that is laid out anew just then may never begin to move. */
const START_MS = 500;

/** So long a busy browser may go on with what it scrolled before a jump. */
const DRIFT_MS = 5000;

const keySteps: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 };

/** Pages as wide as the screen, side by side, of which one rests in the middle. All of them stay drawn. */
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
  const isStill = useReduceMotion();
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
    const isThere = target === place.current.index && !place.current.isMoving;
    Object.assign(place.current, { target, anchor: undefined });
    list.current?.scrollTo({ x: target * width, animated: isAnimated && !isStill });
    // Nothing moves, and the caller that waits for the page to rest must hear of it all the same.
    if (width > 0 && !isThere) return awaitRest(START_MS);
    place.current.index = target;
    rest();
  }
  useImperativeHandle(ref, () => ({ getCurrentIndex: getGoal, scrollTo }));
  /** By itself a browser moves a little with each press, and comes back. */
  function turnByKey(event: KeyboardEvent) {
    const by = keySteps[event.key];
    const isTaken = event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey;
    if (!by || isTaken || (event.target as Element).matches('input, textarea')) return;
    event.preventDefault();
    scrollTo(getGoal() + by);
  }

  /** Chromium ends a page whose list snaps while one of its pages changes. So browsers snap only what somebody scrolls. */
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
    // A busy phone has stopped half-way, and browsers don't snap any more.
    if ((isSent || Platform.OS === 'web') && Math.abs(x - target * width) >= 1) jump(target);
    setCurrent(target);
    onSnap?.(place.current.index);
  }
  /** A busy browser adds the jump to what it still scrolls, and stands beside the page. Then the next rest sends it back. */
  function jump(target: number) {
    list.current?.scrollTo({ x: target * width, animated: false });
    place.current.anchor = target;
    clearTimeout(drift.current);
    drift.current = setTimeout(letGo, DRIFT_MS);
  }
  function letGo() {
    place.current.anchor = undefined;
  }
  function follow({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    if (width === 0) return;
    const { x } = nativeEvent.contentOffset;
    place.current.x = x;
    // It was put there.
    if (!place.current.isMoving && Math.abs(x - place.current.index * width) < 1) return;
    place.current.index = Math.max(0, Math.round(x / width));
    const { target } = place.current;
    // From here on it goes where somebody scrolls it.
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
    // Somebody has tried to scroll beyond the last page.
    else timer.current = setTimeout(() => setSnapping(false), START_MS);
  }
  /** A finger that waits half-way between two pages. */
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
          // Not before: a mere press changes the page.
          onTouchMove: () => setSnapping(true),
          onTouchEnd: release,
          onTouchCancel: release,
          onWheel({ deltaX }: WheelEvent) {
            if (deltaX === 0) return;
            letGo();
            setSnapping(true);
            awaitRest();
          },
          ...({ onKeyDown: turnByKey } as object),
        }
      : { onScrollBeginDrag: hold, onScrollEndDrag: release };
  /** Once there is something to scroll to, and again when the window has another width. */
  function takePlace() {
    if (width === 0 || items.length === 0) return;
    if (place.current.isPlaced && place.current.isMoving) return;
    place.current.isPlaced = true;
    setSnapping(false);
    const { index, target = index } = place.current;
    list.current?.scrollTo({ x: target * width, animated: false });
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: another width puts the page elsewhere
  useEffect(takePlace, [width]);

  return (
    <View style={styles.frame} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <ScrollView
        ref={list}
        horizontal={true}
        pagingEnabled={true}
        showsHorizontalScrollIndicator={false}
        // Each frame counts: a person who scrolls on just after the page has arrived would else be taken back to it.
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
              // A person who hears or tabs through the page meets only what is shown.
              {...outOfSight(index !== current)}
            >
              {renderItem(item, index)}
            </View>
          ))}
      </ScrollView>
    </View>
  );
}

const useStyles = makeStyles(() => ({ frame: { flex: 1 }, page: { flex: 1 } }));

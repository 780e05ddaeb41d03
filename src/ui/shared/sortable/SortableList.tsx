import { memo, type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Platform, type ScrollViewInstance, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { UnseenText } from '@/ui/design/controls/UnseenText';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
import { useStable } from '@/ui/shared/useStable';
import { scrollAtEdges } from './edgeScroll';
import { LiftArea } from './LiftArea';
import { MoveRow } from './moveActions';
import { findSlot, getSlots, keepCurrent, moveEntry } from './placing';

interface SortableListProps {
  ids: readonly string[];
  /** Should stay the same function, so that a moving row draws no others. */
  renderItem: (id: string) => ReactNode;
  gap: number;
  /** What the list lies in; it scrolls on when a row is held at its edge. */
  scrollView: RefObject<ScrollViewInstance | null>;
  onLift?: () => void;
  /** Called at the end of each drag, and of each step by the keyboard or a screen reader. */
  onReorder: (ids: string[]) => void;
}

interface Drag {
  from: number;
  to: number;
  slots: readonly number[];
  /** How far the row is from its own place. */
  offset: number;
  isDropped: boolean;
}

type Hold = 'none' | 'lifted' | 'dropped' | 'beside';

const SETTLE_MS = 200;

/**
 * Rows in an order that the user makes: a finger lifts one after a rest, a mouse drags it, Alt and an arrow key move the
 * one with the focus, and a screen reader moves a row whose main control has `useMoveActions`.
 */
export function SortableList({ ids, renderItem, gap, scrollView, onLift, onReorder }: SortableListProps) {
  const { t } = useTranslation('components', { keyPrefix: 'sortableList' });
  const [given, setGiven] = useState(ids);
  const [order, setOrder] = useState(ids);
  const { drag, heights, ...hold } = useDrag({ order, gap, scrollView, onLift, onMoved });
  // A row that is in the air lands before others come and go.
  if (given !== ids && !drag) {
    setGiven(ids);
    setOrder(ids);
  }

  function onMoved(from: number, to: number) {
    const next = keepCurrent(moveEntry(order, from, to), ids);
    setGiven(ids);
    setOrder(next);
    onReorder(next);
  }

  const keepFocus = useKeptFocus(order);
  const [place, setPlace] = useState<string>();
  useSpokenMessage(place);
  const step = useStable((id: string, by: number) => {
    const from = order.indexOf(id);
    const to = from + by;
    if (drag || to < 0 || to >= order.length) return;
    keepFocus();
    onMoved(from, to);
    setPlace(t('position', { position: to + 1, total: order.length }));
  });

  function getLook(index: number): { shift: number; hold: Hold } {
    if (!drag) return { shift: 0, hold: 'none' };
    const { from, to, offset, isDropped } = drag;
    if (index === from) return { shift: offset, hold: isDropped ? 'dropped' : 'lifted' };
    const isPassed = index > from ? index <= to : index >= to;
    const size = (heights.get(order[from] ?? '') ?? 0) + gap;
    return { shift: isPassed ? Math.sign(from - index) * size : 0, hold: 'beside' };
  }

  return (
    <LiftArea {...hold}>
      <View style={{ gap }}>
        {order.map((id, index) => (
          <Row key={id} {...{ id, renderItem, heights, step }} {...getLook(index)} />
        ))}
      </View>
      <UnseenText aria-live="polite">{place}</UnseenText>
    </LiftArea>
  );
}

interface DragOptions extends Pick<SortableListProps, 'gap' | 'scrollView' | 'onLift'> {
  order: readonly string[];
  onMoved: (from: number, to: number) => void;
}

function useDrag({ order, gap, scrollView, onLift, onMoved }: DragOptions) {
  const heights = useRef(new Map<string, number>()).current;
  const [drag, setDrag] = useState<Drag>();
  /** The newest, also between two drawings. */
  const latest = useRef<Drag>(undefined);
  const way = useRef({ finger: 0, scrolled: 0, stop: () => {} }).current;
  useEffect(() => () => way.stop(), [way]);

  function show(next: Drag | undefined) {
    latest.current = next;
    setDrag(next);
  }
  function follow(moved: { finger?: number; scrolled?: number }) {
    Object.assign(way, moved);
    const held = latest.current;
    if (!held || held.isDropped) return;
    const offset = way.finger + way.scrolled;
    show({ ...held, offset, to: findSlot(held.slots, offset) });
  }

  const finish = useStable((from: number, to: number, isCancelled: boolean) => {
    show(undefined);
    if (!isCancelled) onMoved(from, to);
  });
  return {
    drag,
    heights,
    onLift(y: number, windowY: number) {
      const all = order.map((id) => heights.get(id) ?? 0);
      let bottom = 0;
      const from = all.findIndex((height) => {
        bottom += height + gap;
        return y < bottom;
      });
      if (from < 0 || latest.current) return;
      show({ from, to: from, slots: getSlots({ heights: all, gap, from }), offset: 0, isDropped: false });
      Object.assign(way, { finger: 0, scrolled: 0 });
      if (scrollView.current) {
        way.stop = scrollAtEdges({
          scrollView: scrollView.current,
          getFingerY: () => windowY + way.finger,
          onScroll: (scrolled) => follow({ scrolled }),
        });
      }
      onLift?.();
    },
    onDrag: (finger: number) => follow({ finger }),
    onDrop(isCancelled: boolean) {
      way.stop();
      const held = latest.current;
      if (!held || held.isDropped) return;
      const to = isCancelled ? held.from : held.to;
      show({ ...held, to, offset: held.slots[to] ?? 0, isDropped: true });
      setTimeout(() => finish(held.from, to, isCancelled), SETTLE_MS);
    },
  };
}

/** A browser's element loses the focus when it is put elsewhere on the page. */
function useKeptFocus(order: readonly string[]): () => void {
  const focused = useRef<HTMLElement>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new order is the reason
  useLayoutEffect(() => {
    focused.current?.focus();
    focused.current = undefined;
  }, [order]);
  return () => {
    if (Platform.OS === 'web') focused.current = document.activeElement as HTMLElement;
  };
}

interface RowProps extends Pick<SortableListProps, 'renderItem'> {
  id: string;
  shift: number;
  hold: Hold;
  heights: Map<string, number>;
  step: (id: string, by: number) => void;
}

const Row = memo(function Row({ id, renderItem, shift, hold, heights, step }: RowProps) {
  const isStill = useReduceMotion();
  const move = useStable((by: -1 | 1) => step(id, by));
  const onKeyDown = (event: KeyboardEvent) => {
    const by = { ArrowUp: -1, ArrowDown: 1 }[event.key];
    if (!event.altKey || !by) return;
    event.preventDefault();
    step(id, by);
  };
  const isHeld = hold === 'lifted' || hold === 'dropped';
  const isSettling = (hold === 'dropped' || hold === 'beside') && !isStill;
  return (
    <Animated.View
      {...({ onKeyDown } as object)}
      onLayout={({ nativeEvent }) => heights.set(id, nativeEvent.layout.height)}
      style={{
        transform: [{ translateY: shift }, { scale: hold === 'lifted' ? 1.02 : 1 }],
        // The list would cut off a first row that grows upwards.
        transformOrigin: 'top',
        zIndex: isHeld ? 1 : 0,
        transitionProperty: 'transform',
        // The new order and the end of all shifts are one drawing, which nobody sees.
        transitionDuration: isSettling ? SETTLE_MS : 0,
      }}
    >
      <MoveRow value={move}>
        <Content id={id} renderItem={renderItem} />
      </MoveRow>
    </Animated.View>
  );
});

/** Not drawn again while its row moves. */
const Content = memo(({ id, renderItem }: Pick<RowProps, 'id' | 'renderItem'>) => renderItem(id));

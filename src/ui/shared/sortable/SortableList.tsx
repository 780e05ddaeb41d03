import { memo, type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Platform, type ScrollViewInstance, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { scrollAtEdges } from './edgeScroll';
import { LiftArea } from './LiftArea';
import { MoveRowContext } from './moveActions';
import { findSlot, getSlots, mergeOrder, moveEntry } from './placing';

interface SortableListProps {
  ids: readonly string[];
  /** Renders a row. Pass the same function in every render, so that a moving row doesn't render the others. */
  renderItem: (id: string) => ReactNode;
  gap: number;
  /** The scroll view that contains the list. It scrolls while the user holds a row near its upper or lower edge. */
  scrollView: RefObject<ScrollViewInstance | null>;
  onLift?: () => void;
  /** Called after each drag, and after each move by keyboard or screen reader. */
  onReorder: (ids: string[]) => void;
}

interface Drag {
  from: number;
  to: number;
  slots: readonly number[];
  /** Distance of the row from its original place. */
  offset: number;
  isDropped: boolean;
}

type DragState = 'none' | 'lifted' | 'dropped' | 'beside';

const DROP_MS = 200;

/**
 * Rows that the user can reorder:
 * - by touch: hold a row, then move it
 * - by mouse: drag a row
 * - by keyboard: press Alt and an arrow key on the focused row
 * - by screen reader: use the actions of the row's main control, which needs `useMoveActions`
 */
export function SortableList({ ids, renderItem, gap, scrollView, onLift, onReorder }: SortableListProps) {
  const { t } = useTranslation('components', { keyPrefix: 'sortableList' });
  const [lastIds, setLastIds] = useState(ids);
  const [order, setOrder] = useState(ids);
  const { drag, heights, ...hold } = useDrag({ order, gap, scrollView, onLift, onMoved });
  // If rows were added or removed during a drag, apply that only after the drag has ended.
  if (lastIds !== ids && !drag) {
    setLastIds(ids);
    setOrder(ids);
  }

  function onMoved(from: number, to: number) {
    const next = mergeOrder(moveEntry(order, from, to), ids);
    setLastIds(ids);
    setOrder(next);
    onReorder(next);
  }

  const keepFocus = useKeptFocus(order);
  const [place, setPlace] = useState<string>();
  useAnnounceMessage(place);
  const step = useStableCallback((id: string, by: number) => {
    const from = order.indexOf(id);
    const to = from + by;
    if (drag || to < 0 || to >= order.length) return;
    keepFocus();
    onMoved(from, to);
    setPlace(t('position', { position: to + 1, total: order.length }));
  });

  function getDragProps(index: number): { shift: number; dragState: DragState } {
    if (!drag) return { shift: 0, dragState: 'none' };
    const { from, to, offset, isDropped } = drag;
    if (index === from) return { shift: offset, dragState: isDropped ? 'dropped' : 'lifted' };
    const isPassed = index > from ? index <= to : index >= to;
    const size = (heights.get(order[from] ?? '') ?? 0) + gap;
    return { shift: isPassed ? Math.sign(from - index) * size : 0, dragState: 'beside' };
  }

  return (
    <LiftArea {...hold}>
      <View style={{ gap }}>
        {order.map((id, index) => (
          <Row key={id} {...{ id, renderItem, heights, step }} {...getDragProps(index)} />
        ))}
      </View>
      <SpokenText aria-live="polite">{place}</SpokenText>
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
  /** The current drag. A ref, because it can change several times between two renders. */
  const latest = useRef<Drag>(undefined);
  const movement = useRef({ finger: 0, scrolled: 0, stop: () => {} }).current;
  useEffect(() => () => movement.stop(), [movement]);

  function show(next: Drag | undefined) {
    latest.current = next;
    setDrag(next);
  }
  function follow(moved: { finger?: number; scrolled?: number }) {
    Object.assign(movement, moved);
    const currentDrag = latest.current;
    if (!currentDrag || currentDrag.isDropped) return;
    const offset = movement.finger + movement.scrolled;
    show({ ...currentDrag, offset, to: findSlot(currentDrag.slots, offset) });
  }

  const finish = useStableCallback((from: number, to: number, isCancelled: boolean) => {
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
      Object.assign(movement, { finger: 0, scrolled: 0 });
      if (scrollView.current) {
        movement.stop = scrollAtEdges({
          scrollView: scrollView.current,
          getFingerY: () => windowY + movement.finger,
          onScroll: (scrolled) => follow({ scrolled }),
        });
      }
      onLift?.();
    },
    onDrag: (finger: number) => follow({ finger }),
    onDrop(isCancelled: boolean) {
      movement.stop();
      const currentDrag = latest.current;
      if (!currentDrag || currentDrag.isDropped) return;
      const to = isCancelled ? currentDrag.from : currentDrag.to;
      show({ ...currentDrag, to, offset: currentDrag.slots[to] ?? 0, isDropped: true });
      setTimeout(() => finish(currentDrag.from, to, isCancelled), DROP_MS);
    },
  };
}

/**
 * Keeps the focus on its element when the order changes. In browsers, an element loses the focus when it is moved
 * within the page. Call the returned function before the change.
 */
function useKeptFocus(order: readonly string[]): () => void {
  const focused = useRef<HTMLElement>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs after each change of the order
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
  dragState: DragState;
  heights: Map<string, number>;
  step: (id: string, by: number) => void;
}

const Row = memo(function Row({ id, renderItem, shift, dragState, heights, step }: RowProps) {
  const isMotionReduced = useReduceMotion();
  const move = useStableCallback((by: -1 | 1) => step(id, by));
  const onKeyDown = (event: KeyboardEvent) => {
    const by = { ArrowUp: -1, ArrowDown: 1 }[event.key];
    if (!event.altKey || !by) return;
    event.preventDefault();
    step(id, by);
  };
  const isHeld = dragState === 'lifted' || dragState === 'dropped';
  const isSettling = (dragState === 'dropped' || dragState === 'beside') && !isMotionReduced;
  return (
    <Animated.View
      {...({ onKeyDown } as object)}
      onLayout={({ nativeEvent }) => heights.set(id, nativeEvent.layout.height)}
      style={{
        transform: [{ translateY: shift }, { scale: dragState === 'lifted' ? 1.02 : 1 }],
        // Enlarge the row downwards, because the list would cut off the top of its first row.
        transformOrigin: 'top',
        zIndex: isHeld ? 1 : 0,
        transitionProperty: 'transform',
        // Turn the transition off at the end. The new order is then rendered without the row's offset, so nothing moves
        // visibly.
        transitionDuration: isSettling ? DROP_MS : 0,
      }}
    >
      <MoveRowContext value={move}>
        <Content id={id} renderItem={renderItem} />
      </MoveRowContext>
    </Animated.View>
  );
});

/** Memoized, so that it doesn't render while its row moves. */
const Content = memo(({ id, renderItem }: Pick<RowProps, 'id' | 'renderItem'>) => renderItem(id));

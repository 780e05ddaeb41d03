import { type ComponentRef, useEffect, useRef } from 'react';
import { View } from 'react-native';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import type * as OnPhones from './LiftArea';

/** Time for which a finger must rest to lift a row, in ms. A finger that moves earlier scrolls the page. */
const HOLD_MS = 300;
/**
 * Time in ms after which a resting finger probably won't scroll. Only then is a listener added that would delay
 * scrolling.
 */
const SCROLL_DECISION_MS = 150;
const LEAST_MOVE = 8;

/**
 * Whether the browser looks for listeners at the first movement of a touch. Browsers based on Chromium do, others look
 * when the touch begins. If a listener could block the movement, browsers wait for it before they scroll.
 */
const checksListenersOnMove = 'userAgentData' in navigator;

/** A mouse lifts a row as soon as it drags, because dragging doesn't scroll. Escape returns the row to its place. */
export const LiftArea: typeof OnPhones.LiftArea = ({ onLift, onDrag, onDrop, children }) => {
  const area = useRef<ComponentRef<typeof View>>(null);
  const lift = useStableCallback(onLift);
  const drag = useStableCallback(onDrag);
  const drop = useStableCallback(onDrop);
  useEffect(
    () => watchPointer(area.current as unknown as HTMLElement, { lift, drag, drop }),
    [lift, drag, drop],
  );
  // Prevent browsers from selecting texts during a drag.
  return (
    <View ref={area} style={{ userSelect: 'none' } as object}>
      {children}
    </View>
  );
};

interface Handlers {
  lift: (y: number, windowY: number) => void;
  drag: (distance: number) => void;
  drop: (isCancelled: boolean) => void;
}

interface Press {
  pointerId: number;
  x: number;
  y: number;
  isLifted: boolean;
  timer?: ReturnType<typeof setTimeout>;
}

function watchPointer(area: HTMLElement, { lift, drag, drop }: Handlers): () => void {
  let press: Press | undefined;
  let wasDragged = false;
  const all = new AbortController();
  const { signal } = all;

  function begin(event: PointerEvent) {
    if (press || !event.isPrimary || event.button !== 0) return;
    const { pointerId, clientX: x, clientY: y } = event;
    press = { pointerId, x, y, isLifted: false };
    if (event.pointerType !== 'mouse') press.timer = setTimeout(awaitLift, SCROLL_DECISION_MS);
  }
  function awaitLift() {
    if (!press) return;
    blockTouchMoves();
    press.timer = setTimeout(liftRow, HOLD_MS - SCROLL_DECISION_MS);
  }
  function liftRow() {
    if (!press) return;
    press.isLifted = true;
    lift(press.y - area.getBoundingClientRect().top, press.y);
  }
  function move(event: PointerEvent) {
    if (event.pointerId !== press?.pointerId) return;
    const distance = event.clientY - press.y;
    if (!press.isLifted && Math.hypot(distance, event.clientX - press.x) > LEAST_MOVE) {
      if (event.pointerType === 'mouse') liftRow();
      else end(true);
    }
    if (press?.isLifted) drag(distance);
  }
  function end(isCancelled: boolean) {
    const ended = press;
    press = undefined;
    clearTimeout(ended?.timer);
    if (checksListenersOnMove) area.removeEventListener('touchmove', blockEvent);
    if (!ended?.isLifted) return;
    // Ignore the click that browsers report after a drag, because the user didn't mean to press the row.
    wasDragged = true;
    setTimeout(() => {
      wasDragged = false;
    });
    drop(isCancelled);
  }
  const endOf = (isCancelled: boolean) => (event: PointerEvent) => {
    if (event.pointerId === press?.pointerId) end(isCancelled);
  };
  const blockEvent = (event: Event) => {
    if (!press?.isLifted) return;
    event.preventDefault();
    event.stopPropagation();
  };
  // While a finger holds a row, block scrolling, and the pull that refreshes the page.
  const blockTouchMoves = () => area.addEventListener('touchmove', blockEvent, { signal, passive: false });
  if (!checksListenersOnMove) blockTouchMoves();

  area.addEventListener('pointerdown', begin, { signal });
  window.addEventListener('pointermove', move, { signal });
  window.addEventListener('pointerup', endOf(false), { signal });
  window.addEventListener('pointercancel', endOf(true), { signal });
  window.addEventListener('keydown', (event) => event.key === 'Escape' && press && end(true), { signal });
  // Prevent browsers from dragging the pictures.
  area.addEventListener('dragstart', (event) => event.preventDefault(), { signal });
  // Block the context menu, which would open while the user holds a row.
  area.addEventListener('contextmenu', blockEvent, { signal });
  area.addEventListener(
    'click',
    (event) => {
      if (!wasDragged) return;
      event.preventDefault();
      event.stopPropagation();
    },
    { signal, capture: true },
  );
  return () => {
    clearTimeout(press?.timer);
    all.abort();
  };
}

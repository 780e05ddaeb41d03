import { type ComponentRef, useEffect, useRef } from 'react';
import { View } from 'react-native';
import { useStable } from '@/ui/shared/useStable';
import type * as OnPhones from './LiftArea';

/** How long a finger rests before it lifts a row; one that moves earlier scrolls the page. */
const HOLD_MS = 300;
/** A person who scrolls doesn't rest so long. */
const DOUBT_MS = 150;
const LEAST_MOVE = 8;

/**
 * Where a page could refuse a finger's moves, browsers ask it before they scroll, and stand still until it answers. Those made
 * from Chromium find out by the first move whether it could; others already when the finger comes down.
 */
const isAskedLate = 'userAgentData' in navigator;

/** A mouse needs no rest, since it doesn't scroll by dragging, and Escape puts the row back. */
export const LiftArea: typeof OnPhones.LiftArea = ({ onLift, onDrag, onDrop, children }) => {
  const area = useRef<ComponentRef<typeof View>>(null);
  const lift = useStable(onLift);
  const drag = useStable(onDrag);
  const drop = useStable(onDrop);
  useEffect(
    () => watchPointer(area.current as unknown as HTMLElement, { lift, drag, drop }),
    [lift, drag, drop],
  );
  // Browsers would select the texts on the way.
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
    if (event.pointerType !== 'mouse') press.timer = setTimeout(awaitLift, DOUBT_MS);
  }
  function awaitLift() {
    if (!press) return;
    refuseMoves();
    press.timer = setTimeout(liftRow, HOLD_MS - DOUBT_MS);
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
    if (isAskedLate) area.removeEventListener('touchmove', refuse);
    if (!ended?.isLifted) return;
    // The click that follows doesn't mean the card.
    wasDragged = true;
    setTimeout(() => {
      wasDragged = false;
    });
    drop(isCancelled);
  }
  const endOf = (isCancelled: boolean) => (event: PointerEvent) => {
    if (event.pointerId === press?.pointerId) end(isCancelled);
  };
  const refuse = (event: Event) => {
    if (!press?.isLifted) return;
    event.preventDefault();
    event.stopPropagation();
  };
  // A finger that holds a row neither scrolls the page nor pulls it down to refresh.
  const refuseMoves = () => area.addEventListener('touchmove', refuse, { signal, passive: false });
  if (!isAskedLate) refuseMoves();

  area.addEventListener('pointerdown', begin, { signal });
  window.addEventListener('pointermove', move, { signal });
  window.addEventListener('pointerup', endOf(false), { signal });
  window.addEventListener('pointercancel', endOf(true), { signal });
  window.addEventListener('keydown', (event) => event.key === 'Escape' && press && end(true), { signal });
  // Pictures would be dragged by themselves.
  area.addEventListener('dragstart', (event) => event.preventDefault(), { signal });
  // It opens no menu either.
  area.addEventListener('contextmenu', refuse, { signal });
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

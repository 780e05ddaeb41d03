import { Dimensions, type ViewInstance } from 'react-native';
import { watchTouches } from '@/platform/gestures';

const CHECK_INTERVAL_MS = 100;
/**
 * Most views are only checked every fifth time. Views that must be wholly visible are checked every time: they start
 * something that users wait for, and there are few of them.
 */
const CHECKS_PER_PARTIAL_CHECK = 5;
/**
 * Time after a touch or a movement during which the views are checked frequently, in ms. A thumb may rest on the page
 * before it scrolls on.
 */
const FREQUENT_CHECKS_MS = 30_000;
/**
 * Interval between two checks after that time, in ms. It is long, so that the phone can sleep. A page can also move
 * without a touch, for example when a card above has grown.
 */
const IDLE_INTERVAL_MS = 60_000;

/**
 * Calls `onChange` with whether a view is visible in the window: once at the start, and after each change. With
 * `isWhole`, the whole view must be visible. Returns a function that stops this.
 */
export type WatchVisibility = (
  view: ViewInstance,
  onChange: (isInWindow: boolean) => void,
  isWhole?: boolean,
) => () => void;

interface Watched {
  isWhole: boolean;
  /** Checks the view. Returns whether it has moved since the last check. */
  checkView(): boolean;
}

const watched = new Set<Watched>();
let count = 0;
/** Number of frequent checks that remain before the checks become rare. */
let checksLeft = 0;
let timer: ReturnType<typeof setTimeout> | undefined;
let ignoreTouches = () => {};

function checkViews(): void {
  const isAtRest = checksLeft === 0;
  count += 1;
  if (!isAtRest) checksLeft -= 1;
  scheduleNextCheck();
  let hasMoved = false;
  for (const { isWhole, checkView } of watched) {
    if ((isWhole || isAtRest || count % CHECKS_PER_PARTIAL_CHECK === 0) && checkView()) hasMoved = true;
  }
  if (hasMoved) stir();
}

function scheduleNextCheck(): void {
  clearTimeout(timer);
  timer = setTimeout(checkViews, checksLeft > 0 ? CHECK_INTERVAL_MS : IDLE_INTERVAL_MS);
}

function stir(): void {
  const isAtRest = checksLeft === 0;
  checksLeft = FREQUENT_CHECKS_MS / CHECK_INTERVAL_MS;
  if (isAtRest) scheduleNextCheck();
}

export const watchVisibility: WatchVisibility = (view, onChange, isWhole = false) => {
  let wasInWindow: boolean | undefined;
  let last = { top: 0, bottom: 0 };
  function checkView(): boolean {
    const { top, bottom } = view.getBoundingClientRect();
    const { height } = Dimensions.get('window');
    const isInWindow = isWhole ? top >= 0 && bottom > top && bottom <= height : bottom > 0 && top < height;
    const hasMoved = top !== last.top || bottom !== last.bottom;
    last = { top, bottom };
    if (isInWindow !== wasInWindow) {
      wasInWindow = isInWindow;
      onChange(isInWindow);
    }
    return hasMoved;
  }
  checkView();
  const own = { isWhole, checkView };
  if (watched.size === 0) ignoreTouches = watchTouches(stir);
  watched.add(own);
  stir();
  return () => {
    watched.delete(own);
    if (watched.size > 0) return;
    clearTimeout(timer);
    checksLeft = 0;
    ignoreTouches();
  };
};

import { Dimensions, type ViewInstance } from 'react-native';
import { watchTouches } from '@/platform/gestures';

const LOOK_MS = 100;
/** What begins by itself once all of it is in sight is waited for, and there is little of it. The rest is looked at every so many times. */
const PATIENCE = 5;
/** So long after a touch, or after something has moved, more may move: a thumb may rest on the page before it scrolls on. */
const RESTLESS_MS = 30_000;
/** A page moves by itself, too, as when a card above has grown. Till then the phone may sleep. */
const REST_MS = 60_000;

/**
 * Tells of a view whether it lies in the window, now and whenever that changes; with `isWhole`, whether all of it does.
 * Answers how to stop.
 */
export type WatchSight = (
  view: ViewInstance,
  onChange: (isInSight: boolean) => void,
  isWhole?: boolean,
) => () => void;

interface Watched {
  isWhole: boolean;
  /** Says whether the view has moved since the last look. */
  look(): boolean;
}

const watched = new Set<Watched>();
let count = 0;
/** So many looks follow each other closely, before the phone may sleep. */
let looksLeft = 0;
let timer: ReturnType<typeof setTimeout> | undefined;
let ignoreTouches = () => {};

function lookAround(): void {
  const isAtRest = looksLeft === 0;
  count += 1;
  if (!isAtRest) looksLeft -= 1;
  plan();
  let hasMoved = false;
  for (const { isWhole, look } of watched) {
    if ((isWhole || isAtRest || count % PATIENCE === 0) && look()) hasMoved = true;
  }
  if (hasMoved) stir();
}

function plan(): void {
  clearTimeout(timer);
  timer = setTimeout(lookAround, looksLeft > 0 ? LOOK_MS : REST_MS);
}

function stir(): void {
  const isAtRest = looksLeft === 0;
  looksLeft = RESTLESS_MS / LOOK_MS;
  if (isAtRest) plan();
}

export const watchSight: WatchSight = (view, onChange, isWhole = false) => {
  let wasInSight: boolean | undefined;
  let last = { top: 0, bottom: 0 };
  function look(): boolean {
    const { top, bottom } = view.getBoundingClientRect();
    const { height } = Dimensions.get('window');
    const isInSight = isWhole ? top >= 0 && bottom > top && bottom <= height : bottom > 0 && top < height;
    const hasMoved = top !== last.top || bottom !== last.bottom;
    last = { top, bottom };
    if (isInSight !== wasInSight) {
      wasInSight = isInSight;
      onChange(isInSight);
    }
    return hasMoved;
  }
  look();
  const own = { isWhole, look };
  if (watched.size === 0) ignoreTouches = watchTouches(stir);
  watched.add(own);
  stir();
  return () => {
    watched.delete(own);
    if (watched.size > 0) return;
    clearTimeout(timer);
    looksLeft = 0;
    ignoreTouches();
  };
};

import { Dimensions, type ViewInstance } from 'react-native';

const LOOK_MS = 500;
/** What begins by itself once all of it is in sight is waited for, and there is little of it. */
const WHOLE_LOOK_MS = 100;

/**
 * Tells of a view whether it lies in the window, now and whenever that changes; with `isWhole`, whether all of it does.
 * Answers how to stop.
 */
export type WatchSight = (
  view: ViewInstance,
  onChange: (isInSight: boolean) => void,
  isWhole?: boolean,
) => () => void;

export const watchSight: WatchSight = (view, onChange, isWhole = false) => {
  let wasInSight: boolean | undefined;
  function look() {
    const { top, bottom } = view.getBoundingClientRect();
    const { height } = Dimensions.get('window');
    const isInSight = isWhole ? top >= 0 && bottom > top && bottom <= height : bottom > 0 && top < height;
    if (isInSight !== wasInSight) onChange(isInSight);
    wasInSight = isInSight;
  }
  look();
  const timer = setInterval(look, isWhole ? WHOLE_LOOK_MS : LOOK_MS);
  return () => clearInterval(timer);
};

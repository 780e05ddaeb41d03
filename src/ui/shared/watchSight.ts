import { Dimensions, type ViewInstance } from 'react-native';

const LOOK_MS = 500;

/** Tells of a view whether it lies in the window, now and whenever that changes. Answers how to stop. */
export type WatchSight = (view: ViewInstance, onChange: (isInSight: boolean) => void) => () => void;

export const watchSight: WatchSight = (view, onChange) => {
  let wasInSight: boolean | undefined;
  function look() {
    const { top, bottom } = view.getBoundingClientRect();
    const isInSight = bottom > 0 && top < Dimensions.get('window').height;
    if (isInSight !== wasInSight) onChange(isInSight);
    wasInSight = isInSight;
  }
  look();
  const timer = setInterval(look, LOOK_MS);
  return () => clearInterval(timer);
};

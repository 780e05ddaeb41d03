import type { GestureResponderEvent } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import type { Gestures, TouchPosition } from './types';

const watchers = new Set<(place: TouchPosition) => void>();

/**
 * Reports each touch to the functions in `watchers`. Returns false, so that the touch continues to the views inside the
 * root.
 */
function reportTouch({ nativeEvent }: GestureResponderEvent): boolean {
  for (const watcher of [...watchers]) watcher(nativeEvent);
  return false;
}

export const GestureRoot: Gestures['GestureRoot'] = (props) => (
  <GestureHandlerRootView {...props} onStartShouldSetResponderCapture={reportTouch} />
);

/** Does nothing on phones, where the end of a gesture doesn't press a control. */
export const ignoreClick: Gestures['ignoreClick'] = () => undefined;

export const watchTouches: Gestures['watchTouches'] = (onTouch) => {
  watchers.add(onTouch);
  return () => void watchers.delete(onTouch);
};

import type { GestureResponderEvent } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import type { Gestures, TouchPlace } from './types';

const watchers = new Set<(place: TouchPlace) => void>();

/** The root is asked first whether it takes a touch. */
function letPass({ nativeEvent }: GestureResponderEvent): boolean {
  for (const tell of [...watchers]) tell(nativeEvent);
  return false;
}

export const GestureRoot: Gestures['GestureRoot'] = (props) => (
  <GestureHandlerRootView {...props} onStartShouldSetResponderCapture={letPass} />
);

/** Phones know it. */
export const ignoreClick: Gestures['ignoreClick'] = () => undefined;

export const watchTouches: Gestures['watchTouches'] = (onTouch) => {
  watchers.add(onTouch);
  return () => void watchers.delete(onTouch);
};

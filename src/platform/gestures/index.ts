import { GestureHandlerRootView } from 'react-native-gesture-handler';
import type { Gestures } from './types';

export const GestureRoot: Gestures['GestureRoot'] = GestureHandlerRootView;

/** Phones know it. */
export const ignoreClick: Gestures['ignoreClick'] = () => undefined;

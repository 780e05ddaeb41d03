import { View } from 'react-native';
import type { Gestures } from './types';

/** Browsers need no special root, and the gesture library comes with the first screen that uses it. */
export const GestureRoot: Gestures['GestureRoot'] = View;

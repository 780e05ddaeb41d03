import { KeyboardProvider as Provider } from 'react-native-keyboard-controller';
import type { Keyboard } from './types';

export const KeyboardProvider: Keyboard['KeyboardProvider'] = Provider;

import { Fragment } from 'react';
import type { Keyboard } from './types';

/** Does nothing in browsers, which keep the focused field visible by themselves. */
export const KeyboardProvider: Keyboard['KeyboardProvider'] = Fragment;

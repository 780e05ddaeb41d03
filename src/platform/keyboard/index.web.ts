import { Fragment } from 'react';
import type { Keyboard } from './types';

/** Browsers keep the focused field in view by themselves. */
export const KeyboardProvider: Keyboard['KeyboardProvider'] = Fragment;

import type { ComponentType, ReactElement } from 'react';

/** Lets the views below it move out of the on-screen keyboard's way. */
export interface Keyboard {
  KeyboardProvider: ComponentType<{ children: ReactElement }>;
}

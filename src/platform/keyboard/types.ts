import type { ComponentType, ReactElement } from 'react';

/** Lets the views inside it move out of the way of the on-screen keyboard. */
export interface Keyboard {
  KeyboardProvider: ComponentType<{ children: ReactElement }>;
}

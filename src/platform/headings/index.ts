import type { Headings } from './types';

export const headings: Headings = {
  setCurrentScreen: () => undefined,
  restoreFocus: () => undefined,
  resetFocus: () => undefined,
  moveFocus: () => undefined,
  moveFocusTemporarily: () => () => undefined,
  labelDialog: () => () => undefined,
};

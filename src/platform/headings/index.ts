import type { Headings } from './types';

export const headings: Headings = {
  showScreen: () => undefined,
  regainFocus: () => undefined,
  beginAnew: () => undefined,
  moveFocus: () => undefined,
  lendFocus: () => () => undefined,
  nameDialog: () => () => undefined,
};

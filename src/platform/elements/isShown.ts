/** Whether a browser shows an element. Older browsers lack `checkVisibility`, but give hidden elements no area. */
export const isShown = (element: Element): boolean =>
  element.checkVisibility?.() ?? element.getClientRects().length > 0;

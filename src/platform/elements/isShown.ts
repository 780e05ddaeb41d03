/** Whether a browser shows an element. Those of some years ago can't say it, and give no place to what they don't show. */
export const isShown = (element: Element): boolean =>
  element.checkVisibility?.() ?? element.getClientRects().length > 0;

import type { ScrollViewProps } from 'react-native';

type ScrollHandlers = Pick<
  ScrollViewProps,
  'onScroll' | 'onScrollBeginDrag' | 'onMomentumScrollBegin' | 'onScrollEndDrag' | 'onMomentumScrollEnd'
>;

/**
 * Creates the scroll handlers of a list. `begin` is called when the list starts to move. `end` is called when the
 * finger is lifted, and again when the list stops.
 */
export type CreateScrollHandlers = (begin: () => void, end: () => void) => ScrollHandlers;

export const createScrollHandlers: CreateScrollHandlers = (begin, end) => ({
  onScrollBeginDrag: begin,
  onMomentumScrollBegin: begin,
  onScrollEndDrag: end,
  onMomentumScrollEnd: end,
});

import type { ScrollViewProps } from 'react-native';

type ScrollHandlers = Pick<
  ScrollViewProps,
  'onScroll' | 'onScrollBeginDrag' | 'onMomentumScrollBegin' | 'onScrollEndDrag' | 'onMomentumScrollEnd'
>;

/** What a list is given that tells when it begins to move, and when the finger leaves it or it comes to rest. */
export type CreateScrollHandlers = (begin: () => void, end: () => void) => ScrollHandlers;

export const createScrollHandlers: CreateScrollHandlers = (begin, end) => ({
  onScrollBeginDrag: begin,
  onMomentumScrollBegin: begin,
  onScrollEndDrag: end,
  onMomentumScrollEnd: end,
});

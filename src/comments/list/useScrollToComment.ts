import { type RefObject, useEffect, useEffectEvent } from 'react';
import type { FlatList } from 'react-native';
import { systemLog } from '@/base/log';

/** Delay before the list scrolls, so that its layout is complete. */
const WAIT_MS = 1000;
const MEASURE_MS = 100;

interface Failure {
  index: number;
  averageItemLength: number;
}

/**
 * Scrolls to the given comment once it has loaded. Does nothing for the first comment, which is visible anyway. Returns
 * the handler for `onScrollToIndexFailed`.
 */
export function useScrollToComment<Item extends { comment_id: string }>(
  list: RefObject<FlatList<Item> | null>,
  comments: readonly Item[],
  commentId: string | undefined,
) {
  const findIndex = () => comments.findIndex(({ comment_id }) => comment_id === commentId);
  const scroll = useEffectEvent(() => {
    const index = findIndex();
    if (index > 0) list.current?.scrollToIndex({ index, animated: true });
  });
  const isInList = commentId !== undefined && findIndex() >= 0;
  // Don't scroll again when comments above this one are added or removed later.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the list scrolls again for another comment
  useEffect(() => {
    if (!isInList) return;
    const timer = setTimeout(() => scroll(), WAIT_MS);
    return () => clearTimeout(timer);
  }, [isInList, commentId]);

  /** Rows far below aren't measured yet. Scroll near the row first, then to the row itself. */
  return ({ index, averageItemLength }: Failure) => {
    systemLog.debug('A comment is not in reach yet', index);
    list.current?.scrollToOffset({ offset: index * averageItemLength, animated: false });
    setTimeout(() => list.current?.scrollToIndex({ index, animated: true }), MEASURE_MS);
  };
}

import { type RefObject, useEffect, useEffectEvent } from 'react';
import type { FlatList } from 'react-native';
import { systemLog } from '@/base/log';

/** The list first takes its place. */
const WAIT_MS = 1000;
const MEASURE_MS = 100;

interface Failure {
  index: number;
  averageItemLength: number;
}

/** Brings the comment that somebody came for into sight, once it is there. The first one is in sight anyway. */
export function useScrollToComment<Item extends { comment_id: string }>(
  list: RefObject<FlatList<Item> | null>,
  comments: readonly Item[],
  commentId: string | undefined,
) {
  const find = () => comments.findIndex(({ comment_id }) => comment_id === commentId);
  const scroll = useEffectEvent(() => {
    const index = find();
    if (index > 0) list.current?.scrollToIndex({ index, animated: true });
  });
  const isThere = commentId !== undefined && find() >= 0;
  // What arrives or leaves above it later doesn't take the person back to it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another comment is another way
  useEffect(() => {
    if (!isThere) return;
    const timer = setTimeout(() => scroll(), WAIT_MS);
    return () => clearTimeout(timer);
  }, [isThere, commentId]);

  /** Rows far below aren't measured before they are near. */
  return ({ index, averageItemLength }: Failure) => {
    systemLog.debug('A comment is not in reach yet', index);
    list.current?.scrollToOffset({ offset: index * averageItemLength, animated: false });
    setTimeout(() => list.current?.scrollToIndex({ index, animated: true }), MEASURE_MS);
  };
}

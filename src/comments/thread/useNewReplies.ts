import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { animateNextLayout } from '@/ui/design/controls/motion';
import { TEMPORARY_ID } from '../data/optimistic';

type Reply = Pick<Comment, 'comment_id' | 'user_id'>;

/** Counts the replies of other users that arrive while the thread is open. */
export function useNewReplies(replies: readonly Reply[]) {
  const ownId = useAppSelector(userIdSelector);
  const known = useRef<readonly Reply[]>([]);
  const [count, setCount] = useState(0);
  const [isShown, setShown] = useState(false);
  /** ID of the last reply when the banner appeared. */
  const [newestId, setNewestId] = useState<string>();

  const compare = useEffectEvent(() => {
    const before = new Set(known.current.map(({ comment_id }) => comment_id));
    known.current = replies;
    // A reply that was just sent may not have its author's ID yet. Count it as the user's own.
    const isOwn = ({ user_id }: Reply) => user_id === TEMPORARY_ID || String(user_id) === String(ownId);
    const added = replies.filter((reply) => !before.has(reply.comment_id) && !isOwn(reply));
    if (before.size === 0 || added.length === 0) return;
    animateNextLayout();
    if (count === 0) setNewestId(replies.at(-1)?.comment_id);
    setCount(count + added.length);
    setShown(true);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a reply that was liked or edited isn't new
  useEffect(() => compare(), [replies.length]);

  return {
    count,
    isShown,
    newestId,
    hide: () => setShown(false),
    forget() {
      setCount(0);
      setShown(false);
    },
  };
}

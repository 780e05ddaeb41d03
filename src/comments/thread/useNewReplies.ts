import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { glideNext } from '@/ui/design/controls/motion';
import { TEMPORARY_ID } from '../data/optimistic';

type Reply = Pick<Comment, 'comment_id' | 'user_id'>;

/** Replies of others that came while somebody was reading the thread. */
export function useNewReplies(replies: readonly Reply[]) {
  const ownId = useAppSelector(userIdSelector);
  const known = useRef<readonly Reply[]>([]);
  const [count, setCount] = useState(0);
  const [isShown, setShown] = useState(false);
  /** The last of those that came first. */
  const [newestId, setNewestId] = useState<string>();

  const compare = useEffectEvent(() => {
    const before = new Set(known.current.map(({ comment_id }) => comment_id));
    known.current = replies;
    // A reply that was just sent may not know its author yet.
    const isOwn = ({ user_id }: Reply) => user_id === TEMPORARY_ID || String(user_id) === String(ownId);
    const added = replies.filter((reply) => !before.has(reply.comment_id) && !isOwn(reply));
    if (before.size === 0 || added.length === 0) return;
    glideNext();
    if (count === 0) setNewestId(replies.at(-1)?.comment_id);
    setCount(count + added.length);
    setShown(true);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a reply that is liked or changed is no new one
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

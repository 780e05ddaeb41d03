import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { graphqlLog } from '@/base/log';
import { DeleteCommentDraftDocument, StartCommentDraftDocument } from '@/cloud/graphql/documents/comments';
import { useClient } from '@/cloud/graphql/hooks';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';

interface Draft {
  /** Settles with its id, or with nothing when the service has none. */
  id: Promise<string | undefined>;
  /** It is being sent, so that it outlives the view. */
  isTaken: boolean;
}

interface Place {
  recipeId: string;
  /** Of the comment that it answers. */
  parentId?: string;
  /** Off where a comment has an id already. */
  isNeeded: boolean;
  /** Photos to begin with. */
  photos?: readonly string[];
}

/**
 * The id under which photos are uploaded while a comment is still being written. There is one draft at a time, and one that
 * isn't sent is deleted, also when its id comes after the view has gone.
 */
export function useCommentDraft({ recipeId, parentId, isNeeded, photos = [] }: Place) {
  const client = useClient();
  const { uploadCommentPhotos, forgetCommentPhotos } = useSliceActions('Comment');
  const [draftId, setDraftId] = useState<string>();
  /** Photos that were chosen before the id came. */
  const [earlyPhotos, setEarlyPhotos] = useState(photos);
  const early = useRef(photos);
  const draft = useRef<Draft>(undefined);
  const isHere = useRef(true);

  function keepEarly(paths: readonly string[]) {
    early.current = paths;
    setEarlyPhotos(paths);
  }

  async function create(): Promise<string | undefined> {
    try {
      const variables = { recipeId, parentId };
      const { data } = await client.mutate({ mutation: StartCommentDraftDocument, variables });
      return data?.commentCreate?.comment_id;
    } catch (error) {
      graphqlLog.warn('No draft could be started', error);
      return undefined;
    }
  }

  function start(): Draft | undefined {
    if (draft.current || !isNeeded || !recipeId) return draft.current;
    const next: Draft = { isTaken: false, id: create().then((id) => begin(next, id)) };
    draft.current = next;
    return next;
  }

  function begin(next: Draft, id: string | undefined): string | undefined {
    // The next touch tries again.
    if (!id && draft.current === next) draft.current = undefined;
    if (!id || !(isHere.current || next.isTaken)) return id;
    if (early.current.length > 0) {
      uploadCommentPhotos({ commentId: id, localMediaPaths: [...early.current] });
      keepEarly([]);
    }
    if (draft.current === next) setDraftId(id);
    return id;
  }

  /** Gives the id for good: what is written next is another comment. */
  async function take(): Promise<string | undefined> {
    const taken = start();
    if (!taken) return undefined;
    taken.isTaken = true;
    const id = await taken.id;
    if (id && draft.current === taken) {
      draft.current = undefined;
      setDraftId(undefined);
    }
    return id;
  }

  async function abandon({ id, isTaken }: Draft) {
    const commentId = await id;
    if (!commentId || isTaken) return;
    forgetCommentPhotos({ commentId });
    client
      .mutate({ mutation: DeleteCommentDraftDocument, variables: { commentId } })
      .catch((error) => graphqlLog.warn('A draft could not be deleted', error));
  }
  function beginAnew(paths: readonly string[]) {
    if (draft.current) abandon(draft.current);
    draft.current = undefined;
    setDraftId(undefined);
    keepEarly(paths);
    if (paths.length > 0) start();
  }
  const leave = useEffectEvent(() => {
    if (draft.current) abandon(draft.current);
  });
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
      leave();
    };
  }, []);

  const isOnline = useAppSelector(isInternetReachableSelector) !== false;
  const goOn = useEffectEvent(() => {
    if (early.current.length > 0) start();
  });
  useEffect(() => {
    if (isOnline) goOn();
  }, [isOnline]);

  return {
    draftId,
    startDraft: () => void start(),
    /** Another comment is written from now on, with these photos to begin with. */
    beginAnew,
    takeDraft: take,
    hasLeft: () => !isHere.current,
    earlyPhotos,
    addEarlyPhotos(paths: readonly string[]) {
      keepEarly([...early.current, ...paths.filter((path) => !early.current.includes(path))]);
      start();
    },
    removeEarlyPhoto: (removed: string) => keepEarly(early.current.filter((path) => path !== removed)),
  };
}

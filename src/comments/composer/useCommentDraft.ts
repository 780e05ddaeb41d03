import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { graphqlLog } from '@/base/log';
import { DeleteCommentDraftDocument, StartCommentDraftDocument } from '@/cloud/graphql/documents/comments';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';

interface Draft {
  /** Resolves with the draft's ID, or with undefined if the service couldn't create the draft. */
  id: Promise<string | undefined>;
  /** Whether the draft is being sent. Such a draft isn't deleted when the view closes. */
  isBeingSent: boolean;
}

interface Place {
  recipeId: string;
  /** ID of the comment that this one replies to. */
  parentId?: string;
  /** Whether to create a draft. False if the comment already has an ID. */
  isNeeded: boolean;
  /** Paths of the photos that the comment starts with. */
  photos?: readonly string[];
}

/**
 * Creates a draft while the user is still writing, because photos are uploaded under the draft's ID. There is one draft
 * at a time. A draft that isn't sent is deleted, even if its ID arrives after the view was closed.
 */
export function useCommentDraft({ recipeId, parentId, isNeeded, photos = [] }: Place) {
  const client = useGraphqlClient();
  const { uploadCommentPhotos, forgetCommentPhotos } = useSliceActions('Comment');
  const [draftId, setDraftId] = useState<string>();
  /** Photos that were chosen before the draft had an ID. */
  const [earlyPhotos, setEarlyPhotos] = useState(photos);
  const early = useRef(photos);
  const draft = useRef<Draft>(undefined);
  const isMounted = useRef(true);

  function storeEarlyPhotos(paths: readonly string[]) {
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
    const next: Draft = { isBeingSent: false, id: create().then((id) => begin(next, id)) };
    draft.current = next;
    return next;
  }

  function begin(next: Draft, id: string | undefined): string | undefined {
    // Creating the draft has failed. Let the next call of `start` try again.
    if (!id && draft.current === next) draft.current = undefined;
    if (!id || !(isMounted.current || next.isBeingSent)) return id;
    if (early.current.length > 0) {
      uploadCommentPhotos({ commentId: id, localMediaPaths: [...early.current] });
      storeEarlyPhotos([]);
    }
    if (draft.current === next) setDraftId(id);
    return id;
  }

  /** Returns the draft's ID for sending. The next comment gets a new draft. */
  async function take(): Promise<string | undefined> {
    const sentDraft = start();
    if (!sentDraft) return undefined;
    sentDraft.isBeingSent = true;
    const id = await sentDraft.id;
    if (id && draft.current === sentDraft) {
      draft.current = undefined;
      setDraftId(undefined);
    }
    return id;
  }

  async function abandon({ id, isBeingSent }: Draft) {
    const commentId = await id;
    if (!commentId || isBeingSent) return;
    forgetCommentPhotos({ commentId });
    client
      .mutate({ mutation: DeleteCommentDraftDocument, variables: { commentId } })
      .catch((error) => graphqlLog.warn('A draft could not be deleted', error));
  }
  function restartDraft(paths: readonly string[]) {
    if (draft.current) abandon(draft.current);
    draft.current = undefined;
    setDraftId(undefined);
    storeEarlyPhotos(paths);
    if (paths.length > 0) start();
  }
  const leave = useEffectEvent(() => {
    if (draft.current) abandon(draft.current);
  });
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      leave();
    };
  }, []);

  const isOnline = useAppSelector(isInternetReachableSelector) !== false;
  const startWithEarlyPhotos = useEffectEvent(() => {
    if (early.current.length > 0) start();
  });
  useEffect(() => {
    if (isOnline) startWithEarlyPhotos();
  }, [isOnline]);

  return {
    draftId,
    startDraft: () => void start(),
    /** Discards the draft, and starts another comment with these photos. */
    restartDraft,
    takeDraft: take,
    hasLeft: () => !isMounted.current,
    earlyPhotos,
    addEarlyPhotos(paths: readonly string[]) {
      storeEarlyPhotos([...early.current, ...paths.filter((path) => !early.current.includes(path))]);
      start();
    },
    removeEarlyPhoto: (removed: string) => storeEarlyPhotos(early.current.filter((path) => path !== removed)),
  };
}

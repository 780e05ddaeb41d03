import { cache, graphqlClient } from '@/cloud/graphql/client';
import {
  AddCommentLikeDocument,
  CommentReactionOnlyFragmentDoc,
  RemoveCommentReactionDocument,
} from '@/cloud/graphql/documents/comments';
import type { CommentLikes } from '@/cloud/graphql/documents/commentTypes';
import { CommentReactionType } from '@/cloud/graphql/enums';
import { GENERAL_DEBOUNCE_TIMEOUT } from '@/cloud/graphql/links/debounceLink';
import { graphqlErrorLogger } from '@/cloud/graphql/links/errorLink';
import { fetchComment } from '@/comments/data/fetchComment';
import { TEMPORARY_ID } from '@/comments/data/optimistic';
import { getUserId } from '@/state/auth/getUserId';
import { showFailure } from '@/ui/design/toast/showFailure';

export const isLiked = ({ viewer_reaction }: Pick<CommentLikes, 'viewer_reaction'>): boolean =>
  viewer_reaction?.type === CommentReactionType.Like;

/** The user's choice to like a comment or not. Kept until the service has stored this choice. */
interface PendingLike {
  isLikeWanted: boolean;
  /** The comment's likes, as last returned by the service. */
  known: CommentLikes;
  userId: string | undefined;
  timer?: ReturnType<typeof setTimeout>;
  isSending: boolean;
}

/** Pending likes, keyed by comment ID, so that several comments can be liked at the same time. */
const pendingLikes = new Map<string, PendingLike>();

const layerOf = ({ comment_id }: CommentLikes) => `likes of ${comment_id}`;

const placeOf = ({ comment_id }: CommentLikes) => ({
  id: cache.identify({ __typename: 'Comment', comment_id }),
  fragment: CommentReactionOnlyFragmentDoc,
  fragmentName: 'CommentReactionOnly',
});

/** Reads the cached comment without this phone's own pending changes. */
const readConfirmedLikes = (comment: CommentLikes) =>
  (cache.readFragment(placeOf(comment)) as CommentLikes | null) ?? comment;

/** Shows the user's choice until the service has stored it. After that, the service's data is shown. */
function show({ known, isLikeWanted }: PendingLike) {
  cache.removeOptimistic(layerOf(known));
  if (isLikeWanted === isLiked(known)) return;
  const count = (known.reactions_count ?? 0) + (isLikeWanted ? 1 : -1);
  const like = {
    ...{ __typename: 'CommentReaction', comment_reaction_id: TEMPORARY_ID },
    type: CommentReactionType.Like,
  };
  const data = {
    ...{ __typename: 'Comment', comment_id: known.comment_id, recipe_id: known.recipe_id },
    reactions_count: Math.max(0, count),
    viewer_reaction: isLikeWanted ? like : null,
  };
  cache.recordOptimisticTransaction(
    (layer) => layer.writeFragment({ ...placeOf(known), data }),
    layerOf(known),
  );
}

async function sendLike({ known, isLikeWanted }: PendingLike): Promise<CommentLikes> {
  const { comment_id, recipe_id, viewer_reaction } = known;
  const variables = { comment_id, recipe_id };
  const like = async () => {
    const { data } = await graphqlClient.mutate({ mutation: AddCommentLikeDocument, variables });
    return data?.commentReactionAdd;
  };
  const unlike = async (comment_reaction_id: string) => {
    const { data } = await graphqlClient.mutate({
      mutation: RemoveCommentReactionDocument,
      variables: { comment_reaction_id, ...variables },
    });
    return data?.commentReactionRemove;
  };
  const answer = await (isLikeWanted ? like() : unlike(viewer_reaction?.comment_reaction_id ?? ''));
  if (!answer) throw new Error('The service answered without the comment');
  return answer;
}

async function refetchLikes(known: CommentLikes): Promise<CommentLikes> {
  const comment = await fetchComment(known.comment_id);
  if (!comment) return known;
  cache.writeFragment({ ...placeOf(known), data: comment });
  return comment;
}

/**
 * Sends requests until the service has the user's latest choice. They run one after the other, because a like can't be
 * removed before its ID is known.
 */
async function sendUntilConfirmed(pendingLike: PendingLike) {
  // Don't send or show a user's likes after another user has signed in on this phone.
  const isSameUser = () => pendingLike.userId === getUserId();
  pendingLike.isSending = true;
  while (isSameUser() && pendingLike.isLikeWanted !== isLiked(pendingLike.known)) {
    try {
      pendingLike.known = await sendLike(pendingLike);
    } catch (error) {
      graphqlErrorLogger(error as Error);
      if (isSameUser()) pendingLike.known = await refetchLikes(pendingLike.known);
      if (pendingLike.isLikeWanted !== isLiked(pendingLike.known) && isSameUser())
        showFailure('likeNotChanged');
      pendingLike.isLikeWanted = isLiked(pendingLike.known);
    }
    if (isSameUser()) show(pendingLike);
  }
  const id = pendingLike.known.comment_id;
  if (pendingLikes.get(id) !== pendingLike) return;
  pendingLikes.delete(id);
  if (!isSameUser()) cache.removeOptimistic(layerOf(pendingLike.known));
}

/**
 * Likes a comment or removes the like. The change shows immediately. Several quick presses send one request or none.
 */
export function toggleCommentLike(comment: CommentLikes): void {
  const known = readConfirmedLikes(comment);
  const userId = getUserId();
  const earlier = pendingLikes.get(comment.comment_id);
  const pendingLike: PendingLike = (earlier?.userId === userId && earlier) || {
    isLikeWanted: isLiked(known),
    known,
    userId,
    isSending: false,
  };
  // Ignore the press if the like has no ID: it can't be removed without one.
  if (isLiked(known) && !known.viewer_reaction?.comment_reaction_id) return;
  pendingLike.isLikeWanted = !pendingLike.isLikeWanted;
  pendingLikes.set(comment.comment_id, pendingLike);
  show(pendingLike);
  clearTimeout(pendingLike.timer);
  if (!pendingLike.isSending)
    pendingLike.timer = setTimeout(() => sendUntilConfirmed(pendingLike), GENERAL_DEBOUNCE_TIMEOUT);
}

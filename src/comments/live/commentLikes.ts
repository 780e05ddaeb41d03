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
import { askForComment } from '@/comments/data/askForComment';
import { TEMPORARY_ID } from '@/comments/data/optimistic';
import { getUserId } from '@/state/auth/getUserId';
import { showFailure } from '@/ui/design/toast/showFailure';

export const isLiked = ({ viewer_reaction }: Pick<CommentLikes, 'viewer_reaction'>): boolean =>
  viewer_reaction?.type === CommentReactionType.Like;

/** What a person wants of one comment, until the service has it. */
interface Wish {
  wanted: boolean;
  /** As the service told it last. */
  known: CommentLikes;
  userId: string | undefined;
  timer?: ReturnType<typeof setTimeout>;
  isAsking: boolean;
}

/** By comment, so that likes of two comments both arrive. */
const wishes = new Map<string, Wish>();

const layerOf = ({ comment_id }: CommentLikes) => `likes of ${comment_id}`;

const placeOf = ({ comment_id }: CommentLikes) => ({
  id: cache.identify({ __typename: 'Comment', comment_id }),
  fragment: CommentReactionOnlyFragmentDoc,
  fragmentName: 'CommentReactionOnly',
});

/** Without what this phone itself has laid over it. */
const readKnown = (comment: CommentLikes) =>
  (cache.readFragment(placeOf(comment)) as CommentLikes | null) ?? comment;

/** Shows a wish above what the service has told, and only that once they are the same. */
function show({ known, wanted }: Wish) {
  cache.removeOptimistic(layerOf(known));
  if (wanted === isLiked(known)) return;
  const count = (known.reactions_count ?? 0) + (wanted ? 1 : -1);
  const like = {
    ...{ __typename: 'CommentReaction', comment_reaction_id: TEMPORARY_ID },
    type: CommentReactionType.Like,
  };
  const data = {
    ...{ __typename: 'Comment', comment_id: known.comment_id, recipe_id: known.recipe_id },
    reactions_count: Math.max(0, count),
    viewer_reaction: wanted ? like : null,
  };
  cache.recordOptimisticTransaction(
    (layer) => layer.writeFragment({ ...placeOf(known), data }),
    layerOf(known),
  );
}

async function ask({ known, wanted }: Wish): Promise<CommentLikes> {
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
  const answer = await (wanted ? like() : unlike(viewer_reaction?.comment_reaction_id ?? ''));
  if (!answer) throw new Error('The service answered without the comment');
  return answer;
}

async function readAgain(known: CommentLikes): Promise<CommentLikes> {
  const comment = await askForComment(known.comment_id);
  if (!comment) return known;
  cache.writeFragment({ ...placeOf(known), data: comment });
  return comment;
}

/** Asks until the service has what is wanted last. A like must have its id before it can be taken back. */
async function settle(wish: Wish) {
  // The next account on the phone has liked nothing.
  const isSamePerson = () => wish.userId === getUserId();
  wish.isAsking = true;
  while (isSamePerson() && wish.wanted !== isLiked(wish.known)) {
    try {
      wish.known = await ask(wish);
    } catch (error) {
      graphqlErrorLogger(error as Error);
      if (isSamePerson()) wish.known = await readAgain(wish.known);
      if (wish.wanted !== isLiked(wish.known) && isSamePerson()) showFailure('likeNotChanged');
      wish.wanted = isLiked(wish.known);
    }
    if (isSamePerson()) show(wish);
  }
  const id = wish.known.comment_id;
  if (wishes.get(id) !== wish) return;
  wishes.delete(id);
  if (!isSamePerson()) cache.removeOptimistic(layerOf(wish.known));
}

/** Likes a comment or takes it back. It shows at once, and quick presses end in one request or in none. */
export function toggleCommentLike(comment: CommentLikes): void {
  const known = readKnown(comment);
  const userId = getUserId();
  const earlier = wishes.get(comment.comment_id);
  const wish: Wish = (earlier?.userId === userId && earlier) || {
    wanted: isLiked(known),
    known,
    userId,
    isAsking: false,
  };
  // Without its id nobody can take a reaction back.
  if (isLiked(known) && !known.viewer_reaction?.comment_reaction_id) return;
  wish.wanted = !wish.wanted;
  wishes.set(comment.comment_id, wish);
  show(wish);
  clearTimeout(wish.timer);
  if (!wish.isAsking) wish.timer = setTimeout(() => settle(wish), GENERAL_DEBOUNCE_TIMEOUT);
}

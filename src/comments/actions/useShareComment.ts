/*
 * Combines a deep link to the replies screen with a title, description and image made from the
 * comment and its recipe, and passes both to the share function.
 */
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { useDeepLink } from '@/links/useDeepLink';
import { buildDeepLink } from '@/navigation/linkPaths';
import { SCREENS } from '@/navigation/screens';

/** Returns a function that shares a link to the comment in its thread. */
export function useShareComment({ comment_id, parent_id, message, recipe }: Comment) {
  const share = useDeepLink();
  // A reply opens its parent's thread and is named by `commentId`. A comment without a parent
  // starts its own thread, so its ID goes in as the parent.
  const thread = parent_id
    ? { commentId: comment_id, parentCommentId: parent_id }
    : { parentCommentId: comment_id, highlightParentComment: true };
  return () =>
    share({
      deepLink: buildDeepLink(SCREENS.REPLIES, thread),
      params: {
        description: message ?? undefined,
        title: `COMMENT ON ${recipe?.name ?? 'A RECIPE'}`,
        image: resizedImageUrl({ imageUrl: recipe?.cover_photo }),
      },
    });
}

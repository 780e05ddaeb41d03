import { cache, graphqlClient } from '@/cloud/graphql/client';
import { DeleteCommentDocument } from '@/cloud/graphql/documents/comments';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { refetchActiveQuery } from '@/cloud/graphql/refetchActiveQuery';
import { i18n } from '@/i18n/i18n';
import { getCurrentRoute, goBack } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { getUserId } from '@/state/auth/getUserId';
import { toasts } from '@/ui/design/toast/toasts';
import { fetchComment } from '../data/fetchComment';
import { evictDeletedComment } from '../data/lists';
import { createOptimisticComment } from '../data/optimistic';
import { getCommentFragment } from '../data/records';
import { getCommentRefetchQueries } from '../data/refetch';
import { removeFailedComment } from '../sending/failedComments';
import { removeUnsentText } from '../sending/unsent';

function showDeleteFailure(): void {
  toasts.show({
    type: 'custom',
    text1: i18n.t('error.commentNotDeleted'),
    text2: i18n.t('error.somethingWentWrong'),
    props: { type: 'error', icon: 'caution' },
  });
}

/** Deletes a comment. It disappears immediately, and reappears if the service refuses. */
export async function deleteComment(comment: Comment): Promise<void> {
  const { comment_id, recipe_id, displayType, parent_comment } = comment;
  const writer = getUserId();
  try {
    const { data } = await graphqlClient.mutate({
      mutation: DeleteCommentDocument,
      variables: { comment_id, recipe_id },
      optimisticResponse: {
        commentDelete: createOptimisticComment({
          ...comment,
          viewer_reaction: comment.viewer_reaction ?? null,
          parent_comment: parent_comment && {
            ...parent_comment,
            replies_count: Math.max(0, (parent_comment.replies_count ?? 0) - 1),
          },
          deleted_at: new Date().toISOString(),
        }),
      },
      // The client calls `update` twice: with the optimistic response, whose changes it reverts later, and with the
      // service's response.
      update(_cache, { data: answer }) {
        evictDeletedComment(answer?.commentDelete);
      },
    });
    if (data?.commentDelete) finish(data.commentDelete);
  } catch {
    // The client has logged the error and restored the comment. Check whether the service has deleted it anyway.
    const known = await fetchComment(comment_id);
    // Another user has signed in on this phone: don't show them the error.
    if (getUserId() !== writer) return;
    if (!known?.deleted_at) return showDeleteFailure();
    cache.modify({
      id: cache.identify({ __typename: 'Comment', comment_id }),
      fields: { deleted_at: () => known.deleted_at },
    });
    evictDeletedComment(known);
    finish(known);
  }
  for (const name of getCommentRefetchQueries(displayType)) refetchActiveQuery(graphqlClient, name);
}

function finish(deleted: Comment) {
  const { comment_id, recipe_id, parent_id, comment_type_id, media, replies_count } = deleted;
  // Discard an unsent edit of the deleted comment.
  removeFailedComment(deleted);
  removeUnsentText({ recipeId: recipe_id, editedId: comment_id });
  logEvent('recipe.comment.delete', {
    ...{ recipe_id, comment_id, num_media: media?.length ?? 0, comment_type_id: comment_type_id ?? '' },
    ...(parent_id ? { parent_id } : {}),
  });
  const parent = parent_id ? getCommentFragment(parent_id) : null;
  const hasThreadEnded = parent ? evictDeletedComment(parent) : !parent_id && !replies_count;
  const route = getCurrentRoute();
  const { parentCommentId } = (route?.params ?? {}) as { parentCommentId?: string };
  // Close the thread, unless the user has already left it.
  if (hasThreadEnded && route?.name === SCREENS.REPLIES && parentCommentId === (parent_id ?? comment_id))
    goBack();
}

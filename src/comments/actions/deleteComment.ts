import { cache, graphqlClient } from '@/cloud/graphql/client';
import { DeleteCommentDocument } from '@/cloud/graphql/documents/comments';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { refetchActive } from '@/cloud/graphql/refetchActive';
import { i18n } from '@/i18n/i18n';
import { getCurrentRoute, goBack } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { getUserId } from '@/state/auth/getUserId';
import { toasts } from '@/ui/design/toast/toasts';
import { askForComment } from '../data/askForComment';
import { evictDeletedComment } from '../data/lists';
import { createOptimisticComment } from '../data/optimistic';
import { getCommentFragment } from '../data/records';
import { getCommentRefetchQueries } from '../data/refetch';
import { forgetFailedComment } from '../sending/failedComments';
import { forgetUnsentText } from '../sending/unsent';

function tellFailure(): void {
  toasts.show({
    type: 'custom',
    text1: i18n.t('error.commentNotDeleted'),
    text2: i18n.t('error.somethingWentWrong'),
    props: { type: 'error', icon: 'caution' },
  });
}

/** Looks deleted at once, and is back when the service refuses. */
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
      // First for the provisional answer, which the client takes back, then for the real one.
      update(_cache, { data: answer }) {
        evictDeletedComment(answer?.commentDelete);
      },
    });
    if (data?.commentDelete) finish(data.commentDelete);
  } catch {
    // The client has logged it and shows the comment again.
    const known = await askForComment(comment_id);
    // The next account on the phone has deleted nothing.
    if (getUserId() !== writer) return;
    if (!known?.deleted_at) return tellFailure();
    cache.modify({
      id: cache.identify({ __typename: 'Comment', comment_id }),
      fields: { deleted_at: () => known.deleted_at },
    });
    evictDeletedComment(known);
    finish(known);
  }
  for (const name of getCommentRefetchQueries(displayType)) refetchActive(graphqlClient, name);
}

function finish(deleted: Comment) {
  const { comment_id, recipe_id, parent_id, comment_type_id, media, replies_count } = deleted;
  // A change of it that could not be sent never will be.
  forgetFailedComment(deleted);
  forgetUnsentText({ recipeId: recipe_id, editedId: comment_id });
  logEvent('recipe.comment.delete', {
    ...{ recipe_id, comment_id, num_media: media?.length ?? 0, comment_type_id: comment_type_id ?? '' },
    ...(parent_id ? { parent_id } : {}),
  });
  const parent = parent_id ? getCommentFragment(parent_id) : null;
  const hasThreadEnded = parent ? evictDeletedComment(parent) : !parent_id && !replies_count;
  const route = getCurrentRoute();
  const { parentCommentId } = (route?.params ?? {}) as { parentCommentId?: string };
  // Meanwhile the person may have gone elsewhere.
  if (hasThreadEnded && route?.name === SCREENS.REPLIES && parentCommentId === (parent_id ?? comment_id))
    goBack();
}

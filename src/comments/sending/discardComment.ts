/*
 * Clears what a failed comment has left on the device, then has the draft of a new comment deleted
 * in the background.
 */
import { graphqlLog } from '@/base/log';
import { graphqlClient } from '@/cloud/graphql/client';
import { DeleteCommentDraftDocument } from '@/cloud/graphql/documents/comments';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { getStore } from '@/state/access/store';
import { commentActionCreators } from '@/state/comment/actions';
import { removeFailedComment } from './failedComments';
import { removeUnsentComment, removeUnsentText } from './unsent';

/** Discards a comment or an edit that couldn't be sent. The original of a failed edit stays. */
export function discardFailedComment(comment: Comment): void {
  const { comment_id: commentId, recipe_id: recipeId, is_edited } = comment;
  removeFailedComment(comment);
  removeUnsentComment(commentId);
  removeUnsentText({ recipeId, editedId: commentId });
  // This also cancels uploads that are still running and lets the comment saga release the picked
  // photos.
  getStore().dispatch(commentActionCreators.forgetCommentPhotos({ commentId }));
  // A failed edit has the ID of the published comment, so the mutation below would be aimed at the
  // original.
  if (is_edited) return;
  graphqlClient
    .mutate({ mutation: DeleteCommentDraftDocument, variables: { commentId } })
    .catch((error) => graphqlLog.warn('A draft could not be deleted', error));
}

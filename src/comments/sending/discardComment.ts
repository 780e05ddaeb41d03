import { graphqlLog } from '@/base/log';
import { graphqlClient } from '@/cloud/graphql/client';
import { DeleteCommentDraftDocument } from '@/cloud/graphql/documents/comments';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { getStore } from '@/state/access/store';
import { commentActionCreators } from '@/state/comment/actions';
import { forgetFailedComment } from './failedComments';
import { forgetUnsentComment, forgetUnsentText } from './unsent';

/** Gives up what could not be sent. A comment that failed to be changed stays as it was. */
export function discardFailedComment(comment: Comment): void {
  const { comment_id: commentId, recipe_id: recipeId, is_edited } = comment;
  forgetFailedComment(comment);
  forgetUnsentComment(commentId);
  forgetUnsentText({ recipeId, editedId: commentId });
  getStore().dispatch(commentActionCreators.forgetCommentPhotos({ commentId }));
  if (is_edited) return;
  graphqlClient
    .mutate({ mutation: DeleteCommentDraftDocument, variables: { commentId } })
    .catch((error) => graphqlLog.warn('A draft could not be deleted', error));
}

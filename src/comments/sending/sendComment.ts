import { graphqlClient } from '@/cloud/graphql/client';
import { GetCommentSubmissionDocument, UpdateCommentDocument } from '@/cloud/graphql/documents/comments';
import type {
  Comment,
  RecipeCommentsVariables,
  UpdateCommentVariables,
} from '@/cloud/graphql/documents/commentTypes';
import { CommentDisplayType } from '@/cloud/graphql/enums';
import { graphqlErrorLogger } from '@/cloud/graphql/links/errorLink';
import { refetchActiveQuery } from '@/cloud/graphql/refetchActiveQuery';
import { appendReplyToComment, prependRecipeCommentsQuery } from '@/comments/data/lists';
import { getCommentRefetchQueries } from '@/comments/data/refetch';
import { logEvent } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';
import { commentActionCreators } from '@/state/comment/actions';
import { isFailedComment, removeFailedComment, storeFailedComment } from './failedComments';
import { cacheUploadProgress, getUploadProgress } from './photoSubmission';
import { composeProvisionalComment } from './provisionalComment';
import { showSendFailure } from './showSendFailure';
import { removeUnsentComment, storeUnsentComment } from './unsent';

export interface CommentToSend {
  variables: Omit<UpdateCommentVariables, 'media'>;
  displayType: CommentDisplayType;
  /** The comment that is edited or sent again. */
  existingComment?: Comment;
  /** Query variables of the list that the comment was written from. The comment is put first in that list. */
  queryVariables?: RecipeCommentsVariables;
}

/** Latest attempt to send each comment, by ID. Only this attempt may report a failure. */
const latestAttempts = new Map<string, object>();

/** Retries failed uploads. Returns the request context that delays the comment until all photos are uploaded. */
function createPhotoWaitContext(commentId: string) {
  const { dispatch } = getStore();
  // Also register a comment without photos, so that its number of photos is known to be 0.
  dispatch(commentActionCreators.addCommentPhotos({ commentId, urls: [] }));
  dispatch(commentActionCreators.retryUploadCommentPhotos({ commentId }));
  // Update the progress in the cache. Otherwise the request would first see the result of the previous attempt.
  cacheUploadProgress(commentId);
  const query = GetCommentSubmissionDocument;
  return { photoStateObservable: graphqlClient.watchQuery({ query, variables: { commentId } }) };
}

function logSent(comment: Comment, isEdit: boolean) {
  const { comment_id, recipe_id, parent_id, comment_type_id, media } = comment;
  logEvent(isEdit ? 'recipe.comment.edit' : 'recipe.comment.add', {
    ...{ comment_id, recipe_id, num_media: media?.length ?? 0 },
    ...(parent_id ? { parent_id } : {}),
    ...(comment_type_id ? { comment_type_id } : {}),
  });
}

/**
 * Publishes a comment or an edit. The comment appears immediately, and sending continues if the view is closed. If
 * sending fails, the comment is stored, so that the user can send it again. Never throws.
 */
export async function sendComment(sent: CommentToSend): Promise<Comment | undefined> {
  const { variables, displayType, existingComment, queryVariables } = sent;
  const { commentId } = variables;
  // Whether this is an edit. False if a new comment is sent again after a failure.
  const isEdit = existingComment && (!isFailedComment(existingComment) || existingComment.is_edited);
  const edited = isEdit ? existingComment : undefined;
  const compose = () => composeProvisionalComment({ variables, displayType, edited });
  const userId = getUserId();
  const storeComment = () => {
    const comment = { ...compose(), photoSubmission: getUploadProgress(commentId) };
    storeUnsentComment(comment);
    return comment;
  };
  latestAttempts.set(commentId, sent);
  // Store the comment, because the app may be closed before the service responds.
  storeComment();
  try {
    const { data } = await graphqlClient.mutate({
      mutation: UpdateCommentDocument,
      variables,
      context: createPhotoWaitContext(commentId),
      optimisticResponse: { commentUpdate: compose() },
      update(_cache, { data: answer }) {
        const comment = answer?.commentUpdate;
        if (!comment) return;
        removeFailedComment(comment);
        if (edited) return;
        if (displayType === CommentDisplayType.Reply) appendReplyToComment(comment);
        else if (queryVariables) prependRecipeCommentsQuery({ queryVariables, comment });
      },
    });
    const comment = data?.commentUpdate;
    if (!comment) throw new Error('The service answered without the comment');
    for (const name of getCommentRefetchQueries(displayType, queryVariables)) {
      refetchActiveQuery(graphqlClient, name);
    }
    logSent(comment, Boolean(edited));
    // Remove the uploaded photos from the state: they are part of the comment now.
    if (latestAttempts.get(commentId) === sent) {
      removeUnsentComment(commentId);
      getStore().dispatch(commentActionCreators.forgetCommentPhotos({ commentId }));
    }
    return comment;
  } catch (error) {
    graphqlErrorLogger(error as Error);
    if (latestAttempts.get(commentId) !== sent || getUserId() !== userId) return undefined;
    const failed = storeComment();
    storeFailedComment(failed);
    showSendFailure(failed);
    return undefined;
  } finally {
    if (latestAttempts.get(commentId) === sent) latestAttempts.delete(commentId);
  }
}

export const isSendingComment = (commentId: string): boolean => latestAttempts.has(commentId);

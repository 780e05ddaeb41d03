import { graphqlClient } from '@/cloud/graphql/client';
import { GetCommentSubmissionDocument, UpdateCommentDocument } from '@/cloud/graphql/documents/comments';
import type {
  Comment,
  RecipeCommentsVariables,
  UpdateCommentVariables,
} from '@/cloud/graphql/documents/commentTypes';
import { CommentDisplayType } from '@/cloud/graphql/enums';
import { graphqlErrorLogger } from '@/cloud/graphql/links/errorLink';
import { refetchActive } from '@/cloud/graphql/refetchActive';
import { appendReplyToComment, prependRecipeCommentsQuery } from '@/comments/data/lists';
import { getCommentRefetchQueries } from '@/comments/data/refetch';
import { logEvent } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';
import { commentActionCreators } from '@/state/comment/actions';
import { forgetFailedComment, isFailedComment, keepFailedComment } from './failedComments';
import { getPhotoSubmission, storePhotoSubmission } from './photoSubmission';
import { composeProvisionalComment } from './provisionalComment';
import { tellFailure } from './tellFailure';
import { forgetUnsentComment, keepUnsentComment } from './unsent';

export interface CommentToSend {
  variables: Omit<UpdateCommentVariables, 'media'>;
  displayType: CommentDisplayType;
  /** What is edited, or sent again. */
  existingComment?: Comment;
  /** Of the list from which it was written, which shows it first. */
  queryVariables?: RecipeCommentsVariables;
}

/** The last send of each comment: only that one may say that it failed. */
const latest = new Map<string, object>();

/** Uploads what had failed, and lets the request wait until all photos are there. */
function holdForPhotos(commentId: string) {
  const { dispatch } = getStore();
  // Also a comment without photos must be known to have none.
  dispatch(commentActionCreators.addCommentPhotos({ commentId, urls: [] }));
  dispatch(commentActionCreators.retryUploadCommentPhotos({ commentId }));
  // Else the request would first see how the last try ended.
  storePhotoSubmission(commentId);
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
 * Publishes a comment or a change. It shows at once, and goes on when the view that sent it has gone. What can't be sent
 * waits among the failed comments. Never throws.
 */
export async function sendComment(sent: CommentToSend): Promise<Comment | undefined> {
  const { variables, displayType, existingComment, queryVariables } = sent;
  const { commentId } = variables;
  // A new comment that failed is still a new one.
  const isEdit = existingComment && (!isFailedComment(existingComment) || existingComment.is_edited);
  const edited = isEdit ? existingComment : undefined;
  const compose = () => composeProvisionalComment({ variables, displayType, edited });
  const userId = getUserId();
  const keep = () => {
    const comment = { ...compose(), photoSubmission: getPhotoSubmission(commentId) };
    keepUnsentComment(comment);
    return comment;
  };
  latest.set(commentId, sent);
  // The app may be closed before the service answers.
  keep();
  try {
    const { data } = await graphqlClient.mutate({
      mutation: UpdateCommentDocument,
      variables,
      context: holdForPhotos(commentId),
      optimisticResponse: { commentUpdate: compose() },
      update(_cache, { data: answer }) {
        const comment = answer?.commentUpdate;
        if (!comment) return;
        forgetFailedComment(comment);
        if (edited) return;
        if (displayType === CommentDisplayType.Reply) appendReplyToComment(comment);
        else if (queryVariables) prependRecipeCommentsQuery({ queryVariables, comment });
      },
    });
    const comment = data?.commentUpdate;
    if (!comment) throw new Error('The service answered without the comment');
    for (const name of getCommentRefetchQueries(displayType, queryVariables)) {
      refetchActive(graphqlClient, name);
    }
    logSent(comment, Boolean(edited));
    // From now on the comment's own photos are shown.
    if (latest.get(commentId) === sent) {
      forgetUnsentComment(commentId);
      getStore().dispatch(commentActionCreators.forgetCommentPhotos({ commentId }));
    }
    return comment;
  } catch (error) {
    graphqlErrorLogger(error as Error);
    if (latest.get(commentId) !== sent || getUserId() !== userId) return undefined;
    const failed = keep();
    keepFailedComment(failed);
    tellFailure(failed);
    return undefined;
  } finally {
    if (latest.get(commentId) === sent) latest.delete(commentId);
  }
}

/** Whether a comment is on its way, so that nobody else has to care for it. */
export const isOnItsWay = (commentId: string): boolean => latest.has(commentId);

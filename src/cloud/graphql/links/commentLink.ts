import { ApolloLink, type OperationVariables } from '@apollo/client';
import { filter, first, from, map, type ObservableInput, switchMap, takeUntil } from 'rxjs';
import { CommentPhotoSendState } from '@/cloud/graphql/enums';
import { failOnSignOut } from './userLinks';

interface CommentPhotoSubmission {
  commentId: string;
  /** Number of photos to upload, and of those already uploaded. */
  total: number;
  sent: number;
  state: CommentPhotoSendState;
  media?: { type: string; url: string; localUrl?: string | null }[] | null;
}

interface SubmissionResult {
  data?: { commentSubmission?: { photoSubmission?: CommentPhotoSubmission | null } | null } | null;
}

/** Thrown if a comment's photos couldn't be uploaded. Has the comment's data for the error message and for a retry. */
class CommentPhotoError extends Error {
  readonly extraInfo: { variables: OperationVariables; photoSubmission?: CommentPhotoSubmission };

  constructor(extraInfo: CommentPhotoError['extraInfo']) {
    super('Comment photo failed to send');
    this.extraInfo = extraInfo;
  }
}

const ended: (string | undefined)[] = [CommentPhotoSendState.Success, CommentPhotoSendState.Failed];

/** Delays a comment until its photos are uploaded, then sends it with their addresses. */
export const commentLink = new ApolloLink((operation, forward) => {
  const submissions: ObservableInput<SubmissionResult> | undefined =
    operation.getContext().photoStateObservable;
  if (!submissions) return forward(operation);

  return from(submissions).pipe(
    map(({ data }) => data?.commentSubmission?.photoSubmission ?? undefined),
    filter((submission) => ended.includes(submission?.state)),
    // Throw an error if the stream ends without a result, so that the comment fails, too.
    first(undefined, undefined),
    // Stop when the user signs out, because the photos aren't uploaded then.
    takeUntil(failOnSignOut(operation)),
    switchMap((photoSubmission) => {
      if (photoSubmission?.state !== CommentPhotoSendState.Success) {
        throw new CommentPhotoError({ variables: operation.variables, photoSubmission });
      }
      operation.variables = {
        ...operation.variables,
        media: photoSubmission.media?.map(({ type, url }) => ({ type, url })),
      };
      return forward(operation);
    }),
  );
});

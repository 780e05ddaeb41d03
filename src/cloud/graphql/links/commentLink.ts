import { ApolloLink, type OperationVariables } from '@apollo/client';
import { filter, first, from, map, type ObservableInput, switchMap, takeUntil } from 'rxjs';
import { CommentPhotoSendState } from '@/cloud/graphql/enums';
import { untilPersonLeaves } from './personLinks';

interface CommentPhotoSubmission {
  commentId: string;
  /** Photos to upload, and those that are. */
  total: number;
  sent: number;
  state: CommentPhotoSendState;
  media?: { type: string; url: string; localUrl?: string | null }[] | null;
}

interface SubmissionResult {
  data?: { commentSubmission?: { photoSubmission?: CommentPhotoSubmission | null } | null } | null;
}

/** Says which comment could not be sent, for the message and the retry. */
class CommentPhotoError extends Error {
  readonly extraInfo: { variables: OperationVariables; photoSubmission?: CommentPhotoSubmission };

  constructor(extraInfo: CommentPhotoError['extraInfo']) {
    super('Comment photo failed to send');
    this.extraInfo = extraInfo;
  }
}

const ended: (string | undefined)[] = [CommentPhotoSendState.Success, CommentPhotoSendState.Failed];

/** Holds a comment until its photos are uploaded, and sends it with their addresses. */
export const commentLink = new ApolloLink((operation, forward) => {
  const submissions: ObservableInput<SubmissionResult> | undefined =
    operation.getContext().photoStateObservable;
  if (!submissions) return forward(operation);

  return from(submissions).pipe(
    map(({ data }) => data?.commentSubmission?.photoSubmission ?? undefined),
    filter((submission) => ended.includes(submission?.state)),
    // A stream that ends without an outcome fails the comment as well.
    first(undefined, undefined),
    // The photos go with their person.
    takeUntil(untilPersonLeaves(operation)),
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

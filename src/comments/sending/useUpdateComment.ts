import { useCallback, useState } from 'react';
import { type CommentToSend, sendComment } from './sendComment';
import { useCommentPhotoSubmission } from './useCommentPhotoSubmission';

interface Options extends Omit<CommentToSend, 'variables'> {
  /** ID of the comment that is being written. Undefined until the service has created it. */
  commentUpdateId?: string;
  /** Photos of an unfinished edit. */
  changedPhotos?: readonly string[];
}

/** Returns a function that publishes comments and edits, and whether one is being sent. */
export function useUpdateComment(options: Options) {
  const { displayType, existingComment, commentUpdateId, changedPhotos, queryVariables } = options;
  const [running, setRunning] = useState(0);
  useCommentPhotoSubmission(commentUpdateId, existingComment?.media, changedPhotos);
  const updateComment = useCallback(
    async ({ variables }: Pick<CommentToSend, 'variables'>) => {
      setRunning((count) => count + 1);
      const comment = await sendComment({ variables, displayType, existingComment, queryVariables });
      setRunning((count) => count - 1);
      return comment;
    },
    [displayType, existingComment, queryVariables],
  );
  return [updateComment, { loading: running > 0 }] as const;
}

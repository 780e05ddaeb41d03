import { useCallback, useState } from 'react';
import { type CommentToSend, sendComment } from './sendComment';
import { useCommentPhotoSubmission } from './useCommentPhotoSubmission';

interface Options extends Omit<CommentToSend, 'variables'> {
  /** The comment that is being written, once it has an id. */
  commentUpdateId?: string;
  /** Those of a comment that was left half changed. */
  changedPhotos?: readonly string[];
}

/** Publishes comments and changes of them, and says whether one is on its way. */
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

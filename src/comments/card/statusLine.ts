import type { CommentPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { CommentPhotoSendState } from '@/cloud/graphql/enums';

interface Status {
  hasFailed?: boolean;
  photoSubmission?: Pick<CommentPhotoSubmission, 'state' | 'sent' | 'total'> | null;
  deleted?: boolean;
  /** Age of the comment, and whether it was edited. */
  info?: string;
}

/**
 * Returns the text below the author's name: whether the comment is being sent, has failed or was deleted, or else its
 * age.
 */
export function getStatusLine({ hasFailed, photoSubmission, deleted, info = '' }: Status): string {
  if (hasFailed) return 'Comment failed. Tap to try again.';
  if (photoSubmission?.state === CommentPhotoSendState.Sending) {
    const { sent, total } = photoSubmission;
    const isCounted = typeof sent === 'number' && typeof total === 'number';
    return isCounted ? `Sending... (${sent} of ${total} images)` : 'Sending...';
  }
  return deleted ? 'This comment was deleted' : info;
}

import type { CommentPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { CommentPhotoSendState } from '@/cloud/graphql/enums';

interface Status {
  hasFailed?: boolean;
  photoSubmission?: Pick<CommentPhotoSubmission, 'state' | 'sent' | 'total'> | null;
  deleted?: boolean;
  /** When it was written. */
  info?: string;
}

/** What stands below the author's name. */
export function getStatusLine({ hasFailed, photoSubmission, deleted, info = '' }: Status): string {
  if (hasFailed) return 'Comment failed. Tap to try again.';
  if (photoSubmission?.state === CommentPhotoSendState.Sending) {
    const { sent, total } = photoSubmission;
    const isCounted = typeof sent === 'number' && typeof total === 'number';
    return isCounted ? `Sending... (${sent} of ${total} images)` : 'Sending...';
  }
  return deleted ? 'This comment was deleted' : info;
}

import { CommentStatus } from '@/cloud/graphql/enums';

interface DeletionFields {
  deleted_at?: string | null;
  status?: string | null;
}

/** Whether a comment is shown as deleted. This includes comments that were blocked. */
export const isDeleted = ({ deleted_at, status }: DeletionFields): boolean =>
  Boolean(deleted_at) || status === CommentStatus.Blocked;

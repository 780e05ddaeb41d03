import { CommentStatus } from '@/cloud/graphql/enums';

interface Judged {
  deleted_at?: string | null;
  status?: string | null;
}

/** A comment that others find unfit looks like a deleted one. */
export const isDeleted = ({ deleted_at, status }: Judged): boolean =>
  Boolean(deleted_at) || status === CommentStatus.Blocked;

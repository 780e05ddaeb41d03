import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { CommentStatus } from '@/cloud/graphql/enums';

const PREVIEWED = 2;

type Visibility = Pick<Comment, 'deleted_at' | 'status'>;

const isVisible = ({ deleted_at, status }: Visibility) => !deleted_at && status !== CommentStatus.Blocked;

/**
 * Returns the comments that a recipe's page shows. Deleted and blocked comments are only included if there are too few
 * other comments.
 */
export function getOverviewComments<Item extends Visibility>(comments: readonly Item[] | null | undefined) {
  const all = comments ?? [];
  return [...all.filter(isVisible), ...all.filter((comment) => !isVisible(comment))].slice(0, PREVIEWED);
}

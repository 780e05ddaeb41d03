import type { RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { CommentDisplayType } from '@/cloud/graphql/enums';
import { SORT_OPTIONS } from './sortOptions';

const COMMENT_REFETCH_QUERIES = ['GetCommentWithReplies'];
const COMMENT_OVERVIEW_REFETCH_QUERIES = ['GetRecipeOverviewComments', 'GetCommentWithReplies'];
const REPLY_REFETCH_QUERIES = ['GetCommentWithReplies'];

/**
 * The queries to ask again after a comment was sent, changed or deleted. The list by popularity without filters is the one
 * that a recipe's page shows, so that a comment put into it stands there already.
 */
export function getCommentRefetchQueries(
  displayType: CommentDisplayType,
  list?: Partial<RecipeCommentsVariables>,
): string[] {
  if (displayType === CommentDisplayType.Reply) return REPLY_REFETCH_QUERIES;
  const isOtherList =
    list && !list.has_media && list.order_by !== SORT_OPTIONS.popular.value && !list.comment_type_id?.length;
  return isOtherList ? COMMENT_OVERVIEW_REFETCH_QUERIES : COMMENT_REFETCH_QUERIES;
}

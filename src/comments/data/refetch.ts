import type { RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { CommentDisplayType } from '@/cloud/graphql/enums';
import { SORT_OPTIONS } from './sortOptions';

const COMMENT_REFETCH_QUERIES = ['GetCommentWithReplies'];
const COMMENT_OVERVIEW_REFETCH_QUERIES = ['GetRecipeOverviewComments', 'GetCommentWithReplies'];
const REPLY_REFETCH_QUERIES = ['GetCommentWithReplies'];

/**
 * Returns the queries to refetch after a comment was sent, edited or deleted. `list` contains the query variables of
 * the list that the comment was written from. The preview on the recipe's page is only refetched if that list has no
 * filters and isn't sorted by popularity.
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

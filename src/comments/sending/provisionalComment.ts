import { cache } from '@/cloud/graphql/client';
import type { Comment, UpdateCommentVariables } from '@/cloud/graphql/documents/commentTypes';
import { GetRecipeDocument } from '@/cloud/graphql/documents/ratings';
import type { CommentDisplayType } from '@/cloud/graphql/enums';
import { createOptimisticComment, getOptimisticMedia } from '@/comments/data/optimistic';
import {
  getCommentProfileFragment,
  getCommentRecipeFragment,
  getCommentTypeFragment,
} from '@/comments/data/records';
import { getUserId } from '@/state/auth/getUserId';

const getOwnRating = (recipe_id: string) =>
  cache.readQuery({ query: GetRecipeDocument, variables: { recipe_id } })?.recipe?.viewer_rating ?? undefined;

interface Written {
  variables: UpdateCommentVariables;
  displayType: CommentDisplayType;
  /** The comment that is being edited. Undefined for a new comment. */
  edited: Comment | undefined;
}

/** Returns the comment that is shown until the service responds. */
export function composeProvisionalComment({ variables, displayType, edited }: Written): Comment {
  const { commentId, recipeId, parentId, commentTypeId, message } = variables;
  const profile = getCommentProfileFragment(getUserId() ?? '');
  return createOptimisticComment({
    parent_id: parentId,
    user_id: profile?.user_id,
    user_profile: profile,
    user_rating: getOwnRating(recipeId),
    recipe: getCommentRecipeFragment(recipeId),
    ...edited,
    __typename: 'Comment',
    comment_id: commentId,
    recipe_id: recipeId,
    // Mark the comment as a draft, so that it can't be edited or replied to until the service has responded.
    is_draft: true,
    displayType,
    is_edited: Boolean(edited),
    viewer_reaction: edited?.viewer_reaction ?? null,
    comment_type_id: commentTypeId ?? null,
    type: commentTypeId ? getCommentTypeFragment(commentTypeId) : null,
    message,
    media: getOptimisticMedia(commentId),
  });
}

import type { TypedDocumentNode } from '@apollo/client';
import { cache } from '@/cloud/graphql/client';
import {
  CommentFragmentDoc,
  CommentProfileFragmentDoc,
  CommentRecipeFragmentDoc,
  CommentTypeFragmentDoc,
} from '@/cloud/graphql/documents/comments';

/**
 * Returns a function that reads a cached record by its ID. It returns null if any of the record's fields is missing.
 */
const reader =
  <Fields>(type: string, key: string, fragment: TypedDocumentNode<Fields>, fragmentName: string) =>
  (id: string): Fields | null =>
    cache.readFragment(
      { id: cache.identify({ __typename: type, [key]: id }), fragment, fragmentName },
      true,
    ) as Fields | null;

export const getCommentRecipeFragment = reader(
  'Recipe',
  'recipe_id',
  CommentRecipeFragmentDoc,
  'CommentRecipe',
);
export const getCommentProfileFragment = reader(
  'Profile',
  'user_id',
  CommentProfileFragmentDoc,
  'CommentProfile',
);
export const getCommentTypeFragment = reader(
  'CommentType',
  'comment_type_id',
  CommentTypeFragmentDoc,
  'CommentType',
);
export const getCommentFragment = reader('Comment', 'comment_id', CommentFragmentDoc, 'Comment');

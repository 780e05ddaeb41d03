import type { FieldReadFunction, TypePolicies, TypePolicy } from '@apollo/client';
import { CommentDisplayType } from '@/cloud/graphql/enums';
import { getPaginationMergeFunction } from './pages';
import { getSourceField } from './sources';

/**
 * Reads a field that only exists in this cache. Returns null if nothing is stored, because the query would otherwise be
 * sent to the service.
 */
const storedOrNull: FieldReadFunction = (stored = null) => stored;

export const commentQueryFieldPolicy: TypePolicy['fields'] = {
  recipeComments: {
    keyArgs: ['comment_type_id', 'recipe_id', 'has_media', 'limit', 'order_by'],
    merge: getPaginationMergeFunction({ connectionDataKey: 'comments', connectionDataId: 'comment_id' }),
  },
  commentSubmission: storedOrNull,
  // `keyArgs` is required: with both `read` and `merge`, the library would otherwise store one list for all recipes.
  failedComments: { keyArgs: ['id'], read: storedOrNull, merge: false },
};

export const commentTypePolicies: TypePolicies = {
  CommentPhotoSubmission: { keyFields: ['commentId'] },
  CommentMedia: { fields: { urlSource: getSourceField('url') } },
  Comment: {
    keyFields: ['comment_id'],
    fields: {
      displayType: (_, { readField }) =>
        (readField('parent_id') ?? null) === null ? CommentDisplayType.Comment : CommentDisplayType.Reply,
      photoSubmission: storedOrNull,
      replies_connection: { keyArgs: false, merge: false },
    },
  },
  // Failed comments are stored without an id. So their text stays as written, even if the original comment changes.
  FailedComment: { keyFields: false },
  CommentReaction: { keyFields: ['comment_reaction_id'] },
  CommentType: { keyFields: ['comment_type_id'] },
};

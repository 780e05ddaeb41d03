import type { TypedDocumentNode } from '@apollo/client';
import {
  createLazyQueryHook,
  createMutationHook,
  createQueryHook,
  createSubscriptionHook,
} from '@/cloud/graphql/hooks';
import type {
  Comment,
  CommentLikes,
  CommentPhotoSubmission,
  CommentRecipe,
  CommentsConnection,
  CommentType,
  CommentWithoutReaction,
  CommentWithPhotoSubmission,
  CommentWithReplies,
  RecipeCommentsVariables,
  UpdateCommentVariables,
} from './commentTypes';
import { fragment, mutation, query, subscription } from './define';
import './profiles';
import type { BasicProfile } from './profileTypes';

/**
 * Merges this module's fragment names into the `Fragments` interface. `fragment` accepts only keys
 * of that interface and takes its result type from the entry, so a new fragment doesn't compile
 * until it has a line here.
 */
declare module './selections' {
  interface Fragments {
    CommentType: CommentType;
    CommentRecipe: CommentRecipe;
    CommentProfile: BasicProfile;
    /**
     * A comment may come without a rating, but the fragment describes a rating that exists, so
     * null is removed from the type.
     */
    CommentRating: NonNullable<CommentWithoutReaction['user_rating']>;
    CommentWithoutReaction: CommentWithoutReaction;
    CommentReaction: NonNullable<Comment['viewer_reaction']>;
    Comment: Comment;
    CommentPhotoSubmission: CommentPhotoSubmission;
    CommentWithPhotoSubmission: CommentWithPhotoSubmission;
    /**
     * Derived from the field of `CommentWithReplies`, so the fragment's type follows when that
     * field changes.
     */
    RepliesConnection: NonNullable<CommentWithReplies['replies_connection']>;
    CommentWithReplies: CommentWithReplies;
    CommentReactionOnly: CommentLikes;
    CommentsConnection: CommentsConnection;
  }
}

export const CommentTypeFragmentDoc: TypedDocumentNode<CommentType> = fragment('CommentType', 'CommentType', [
  'comment_type_id',
  'name',
]);

/**
 * Spreads `ProfileRecipe`, which is registered by the bare import of `./profiles`. Without that
 * import, `register` finds no such fragment and throws while this module loads.
 */
export const CommentRecipeFragmentDoc: TypedDocumentNode<CommentRecipe> = fragment(
  'CommentRecipe',
  'Recipe',
  ['recipe_id', 'name', 'device_used', 'cover_photo', { profiles: ['...ProfileRecipe'] }],
);

export const CommentProfileFragmentDoc: TypedDocumentNode<BasicProfile> = fragment(
  'CommentProfile',
  'Profile',
  ['user_id', 'username', 'display_picture', { 'pictureSource @client': ['uri'] }],
);

/**
 * Needs no type annotation: `fragment` returns the document type of the `CommentRating` entry
 * above.
 */
export const CommentRatingFragmentDoc = fragment('CommentRating', 'Rating', ['rating', 'rating_id']);

/**
 * The base of the other comment fragments, and all that `CommentChanged` delivers. It leaves out
 * `viewer_reaction`, which depends on who is asking. A reply also brings its parent's
 * `replies_count`, so the parent's count arrives together with the reply.
 */
export const CommentWithoutReactionFragmentDoc: TypedDocumentNode<CommentWithoutReaction> = fragment(
  'CommentWithoutReaction',
  'Comment',
  [
    'is_draft',
    'deleted_at',
    'is_edited',
    'status',
    'comment_id',
    'comment_type_id',
    'recipe_id',
    { recipe: ['...CommentRecipe'] },
    'user_id',
    'message',
    { parent_comment: ['comment_id', 'replies_count'] },
    'created_at',
    'parent_id',
    { media: ['type', 'url', { 'urlSource @client': ['uri'] }] },
    'replies_count',
    'reactions_count',
    { user_profile: ['...CommentProfile'] },
    { user_rating: ['...CommentRating'] },
    { type: ['comment_type_id', 'name'] },
    'displayType @client',
  ],
);

/**
 * `comment_reaction_id` has to be selected wherever a like can be taken back, because
 * `RemoveCommentReaction` identifies the reaction by it.
 */
export const CommentReactionFragmentDoc = fragment('CommentReaction', 'CommentReaction', [
  'comment_reaction_id',
  'type',
]);

/**
 * Spreads two levels deep. `register` follows the spreads recursively, so this document also
 * contains the recipe, profile and rating fragments that only `CommentWithoutReaction` names.
 */
export const CommentFragmentDoc: TypedDocumentNode<Comment> = fragment('Comment', 'Comment', [
  '...CommentWithoutReaction',
  { viewer_reaction: ['...CommentReaction'] },
]);

export const CommentPhotoSubmissionFragmentDoc: TypedDocumentNode<CommentPhotoSubmission> = fragment(
  'CommentPhotoSubmission',
  'CommentPhotoSubmission',
  ['commentId', 'total', 'sent', 'state', { media: ['type', 'url', 'localUrl'] }],
);

export const CommentWithPhotoSubmissionFragmentDoc: TypedDocumentNode<CommentWithPhotoSubmission> = fragment(
  'CommentWithPhotoSubmission',
  'Comment',
  ['...Comment', { 'photoSubmission @client': ['...CommentPhotoSubmission'] }],
);

/**
 * Replies are selected without replies of their own, so the nesting ends after one level. A
 * fragment can't spread itself here anyway, as it is registered only after its own spreads were
 * looked up.
 */
export const RepliesConnectionFragmentDoc = fragment('RepliesConnection', 'RepliesConnection', [
  'after',
  { replies: ['...CommentWithPhotoSubmission'] },
  'has_more',
  'total',
]);

export const CommentWithRepliesFragmentDoc: TypedDocumentNode<CommentWithReplies> = fragment(
  'CommentWithReplies',
  'Comment',
  ['...Comment', { replies_connection: ['...RepliesConnection'] }],
);

/**
 * The answer of both like mutations: the new count and the viewer's reaction arrive together, with
 * the comment's id to match them to.
 */
export const CommentReactionOnlyFragmentDoc: TypedDocumentNode<CommentLikes> = fragment(
  'CommentReactionOnly',
  'Comment',
  ['comment_id', 'recipe_id', 'reactions_count', { viewer_reaction: ['...CommentReaction'] }],
);

/**
 * `after` is the cursor to pass to `GetRecipeComments` for the next page, as long as `has_more` is
 * true.
 */
export const CommentsConnectionFragmentDoc = fragment('CommentsConnection', 'CommentsConnection', [
  'after',
  { comments: ['...CommentWithPhotoSubmission'] },
  'has_more',
  'total',
]);

/**
 * The first argument carries its own value, in which `LIKE` is an enum value and therefore has no
 * quotes. The second is just a name and becomes `recipe_id: $recipe_id`.
 */
export const AddCommentLikeDocument: TypedDocumentNode<
  { commentReactionAdd: CommentLikes | null },
  { comment_id: string; recipe_id: string }
> = mutation('AddCommentLike', {
  variables: { comment_id: 'ID!', recipe_id: 'ID!' },
  field: 'commentReactionAdd',
  arguments: ['reaction: { comment_id: $comment_id, type: LIKE }', 'recipe_id'],
  select: ['...CommentReactionOnly'],
});
export const useAddCommentLikeMutation = createMutationHook(AddCommentLikeDocument);

/**
 * Without `arguments`, each variable is passed to the argument of the same name, as in
 * `comment_id: $comment_id`. The variables must therefore be spelled like the arguments of the
 * field.
 */
export const RemoveCommentReactionDocument: TypedDocumentNode<
  { commentReactionRemove: CommentLikes | null },
  { comment_reaction_id: string; recipe_id: string; comment_id: string }
> = mutation('RemoveCommentReaction', {
  variables: { comment_reaction_id: 'ID!', recipe_id: 'ID!', comment_id: 'ID!' },
  field: 'commentReactionRemove',
  select: ['...CommentReactionOnly'],
});
export const useRemoveCommentReactionMutation = createMutationHook(RemoveCommentReactionDocument);

/** Creates a draft. Its id is needed to upload photos while the user is still writing. */
export const StartCommentDraftDocument: TypedDocumentNode<
  { commentCreate: Pick<Comment, 'comment_id' | 'recipe_id' | 'parent_id' | 'is_draft'> | null },
  { recipeId?: string; parentId?: string }
> = mutation('StartCommentDraft', {
  variables: { recipeId: 'ID', parentId: 'ID' },
  field: 'commentCreate',
  arguments: ['comment: { is_draft: true, recipe_id: $recipeId, parent_id: $parentId }'],
  select: ['comment_id', 'recipe_id', 'parent_id', 'is_draft'],
});
/**
 * Both variables are nullable, and one that isn't given is left out of the `comment` input instead
 * of being sent as null.
 */
export const useStartCommentDraftMutation = createMutationHook(StartCommentDraftDocument);

/** Publishes a draft, or changes a published comment. */
export const UpdateCommentDocument: TypedDocumentNode<
  { commentUpdate: Comment | null },
  UpdateCommentVariables
> = mutation('UpdateComment', {
  variables: {
    commentId: 'ID!',
    recipeId: 'ID!',
    commentTypeId: 'ID',
    media: '[CommentMediaInput]',
    message: 'String',
    parentId: 'ID',
  },
  field: 'commentUpdate',
  arguments: [
    'comment: { comment_type_id: $commentTypeId, is_draft: false, media: $media, message: $message, parent_id: $parentId, recipe_id: $recipeId }',
    'comment_id: $commentId',
    'recipe_id: $recipeId',
  ],
  select: ['...Comment'],
});
/**
 * `is_draft: false` is fixed in the document, so calling this on a draft publishes it; it can't
 * store an unfinished text. The recipe's id is needed twice, within `comment` and as an argument
 * of its own. An optional variable that isn't given is absent from the input, which differs from
 * passing null.
 */
export const useUpdateCommentMutation = createMutationHook(UpdateCommentDocument);

/**
 * Answers with the whole comment, including `deleted_at` and `status`, so the deleted state can be
 * shown from the answer.
 */
export const DeleteCommentDocument: TypedDocumentNode<
  { commentDelete: Comment | null },
  { comment_id: string; recipe_id: string }
> = mutation('DeleteComment', {
  variables: { comment_id: 'ID!', recipe_id: 'ID!' },
  field: 'commentDelete',
  select: ['...Comment'],
});
export const useDeleteCommentMutation = createMutationHook(DeleteCommentDocument);

/**
 * The answer is only a flag without the comment's id, so it brings nothing that would update a
 * cached draft. The argument is written out because the variable is `commentId` but the field
 * expects `comment_id`.
 */
export const DeleteCommentDraftDocument: TypedDocumentNode<
  { commentDeletePermanently: { success: boolean | null } | null },
  { commentId: string }
> = mutation('DeleteCommentDraft', {
  variables: { commentId: 'ID!' },
  field: 'commentDeletePermanently',
  arguments: ['comment_id: $commentId'],
  select: ['success'],
});
export const useDeleteCommentDraftMutation = createMutationHook(DeleteCommentDraftDocument);

/** Reports a comment to the maker. The service rejects a second report of the same comment. */
export const ReportCommentDocument: TypedDocumentNode<
  { commentReportCreate: { comment_id: string; status: string | null } | null },
  { report: { comment_id: string; message: string; report_type_id: string } }
> = mutation('ReportComment', {
  variables: { report: 'CommentReportInput!' },
  field: 'commentReportCreate',
  select: ['comment_id', 'status'],
});
export const useReportCommentMutation = createMutationHook(ReportCommentDocument);

/**
 * The arguments are the same six names as the variables, in another order, which has no effect on
 * the result. When adding a variable, add it to both: GraphQL rejects an operation that declares a
 * variable without using it.
 */
export const GetRecipeCommentsDocument: TypedDocumentNode<
  { recipeComments: CommentsConnection | null },
  RecipeCommentsVariables
> = query('GetRecipeComments', {
  variables: {
    after: 'String',
    comment_type_id: '[String]',
    has_media: 'Boolean',
    limit: 'Int',
    recipe_id: 'ID!',
    order_by: 'String',
  },
  field: 'recipeComments',
  arguments: ['after', 'comment_type_id', 'recipe_id', 'has_media', 'limit', 'order_by'],
  select: ['...CommentsConnection'],
});
export const useGetRecipeCommentsQuery = createQueryHook(GetRecipeCommentsDocument);

/** Loads the ten most popular comments. */
export const GetRecipeOverviewCommentsDocument: TypedDocumentNode<
  { recipeComments: CommentsConnection | null },
  { recipeId: string }
> = query('GetRecipeOverviewComments', {
  variables: { recipeId: 'ID!' },
  field: 'recipeComments',
  arguments: [
    'recipe_id: $recipeId',
    'limit: 10',
    'order_by: "reactions_count-desc"',
    'comment_type_id: []',
    'has_media: null',
  ],
  select: ['...CommentsConnection'],
});
/**
 * Takes only the recipe's id, as the other values are literals in the document. They are parsed as
 * GraphQL, so the sort order needs its inner quotes: without them, `reactions_count-desc` would be
 * a syntax error when the module loads.
 */
export const useGetRecipeOverviewCommentsQuery = createQueryHook(GetRecipeOverviewCommentsDocument);

/**
 * `arguments` is limited to `comment_id`, since by default all five variables would go to
 * `comment`. The other four are used by `replies_connection`. Its selection is written out instead
 * of spreading `CommentWithReplies`: that fragment selects the same field without arguments, and
 * GraphQL refuses to merge the two.
 */
export const GetCommentWithRepliesDocument: TypedDocumentNode<
  { comment: CommentWithReplies | null },
  { comment_id: string; after?: string | null; disable_paging?: boolean; limit?: number; order_by?: string }
> = query('GetCommentWithReplies', {
  variables: {
    comment_id: 'ID!',
    after: 'String',
    disable_paging: 'Boolean',
    limit: 'Int',
    order_by: 'String',
  },
  field: 'comment',
  arguments: ['comment_id'],
  select: [
    '...Comment',
    { 'replies_connection(after, disable_paging, limit, order_by)': ['...RepliesConnection'] },
  ],
});
export const useGetCommentWithRepliesQuery = createQueryHook(GetCommentWithRepliesDocument);

/**
 * With neither variables nor arguments, the field is printed without parentheses. `Record<string,
 * never>` makes passing a variable a type error.
 */
export const GetCommentTypesDocument: TypedDocumentNode<
  { commentTypes: CommentType[] | null },
  Record<string, never>
> = query('GetCommentTypes', { field: 'commentTypes', select: ['comment_type_id', 'name'] });
export const useGetCommentTypesQuery = createQueryHook(GetCommentTypesDocument);

export const GetReportTypesDocument: TypedDocumentNode<
  { reportTypes: { report_type_id: string; name: string | null }[] | null },
  Record<string, never>
> = query('GetReportTypes', { field: 'reportTypes', select: ['report_type_id', 'name'] });
export const useGetReportTypesQuery = createQueryHook(GetReportTypesDocument);

/** Reads the progress of a comment's photo upload. It only exists in the cache. */
export const GetCommentSubmissionDocument: TypedDocumentNode<
  {
    /**
     * `__typename` is in the type but not in `select`, because Apollo adds it to selections
     * itself.
     */
    commentSubmission: Pick<
      CommentWithPhotoSubmission,
      '__typename' | 'comment_id' | 'photoSubmission'
    > | null;
  },
  { commentId: string }
> = query('GetCommentSubmission', {
  variables: { commentId: 'ID!' },
  field: 'commentSubmission @client',
  select: ['comment_id', { photoSubmission: ['...CommentPhotoSubmission'] }],
});
export const useGetCommentSubmissionLazyQuery = createLazyQueryHook(GetCommentSubmissionDocument);

/**
 * Reads the comments that couldn't be sent. They only exist in the cache. `id` is the recipe's id, or for replies the
 * id of their parent.
 */
export const GetFailedCommentsDocument: TypedDocumentNode<
  { failedComments: CommentWithPhotoSubmission[] | null },
  { id: string }
> = query('GetFailedComments', {
  variables: { id: 'ID!' },
  field: 'failedComments @client',
  select: ['...CommentWithPhotoSubmission'],
});
/**
 * Selects as much as for a comment from the service. Apollo treats a cached comment that lacks one
 * of these fields as incomplete, so a failed comment has to be stored with all of them.
 */
export const useGetFailedCommentsQuery = createQueryHook(GetFailedCommentsDocument);

/** Sent when a comment or reply of the recipe is created, changed or deleted. */
export const CommentChangedDocument: TypedDocumentNode<
  { commentChanged: CommentWithoutReaction | null },
  { recipeId: string }
> = subscription('CommentChanged', {
  variables: { recipeId: 'ID!' },
  field: 'commentChanged',
  arguments: ['recipe_id: $recipeId'],
  select: ['...CommentWithoutReaction'],
});
/**
 * An event has no `viewer_reaction`; code that replaces a whole comment with it would lose the
 * viewer's like.
 */
export const useCommentChangedSubscription = createSubscriptionHook(CommentChangedDocument);

/**
 * Carries only the new total, not who reacted, so it can't tell whether the viewer's own reaction
 * changed.
 */
export const CommentReactionChangedDocument: TypedDocumentNode<
  { commentReactionChanged: Pick<Comment, 'comment_id' | 'recipe_id' | 'reactions_count'> | null },
  { recipeId: string }
> = subscription('CommentReactionChanged', {
  variables: { recipeId: 'ID!' },
  field: 'commentReactionChanged',
  arguments: ['recipe_id: $recipeId'],
  select: ['comment_id', 'recipe_id', 'reactions_count'],
});
export const useCommentReactionChangedSubscription = createSubscriptionHook(CommentReactionChangedDocument);

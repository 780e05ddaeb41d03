import type {
  CommentDisplayType,
  CommentPhotoSendState,
  CommentReactionType,
  CommentStatus,
} from '@/cloud/graphql/enums';
import type { Page } from './cookingHistoryTypes';
import type { BasicProfile, MediaSource, ProfileRecipe } from './profileTypes';

/** Kind of comment, such as a review or a question. */
export interface CommentType {
  comment_type_id: string;
  name: string | null;
}

export interface CommentRecipe {
  recipe_id: string;
  name: string | null;
  /** Model number of the recipe's appliance. */
  device_used: string | null;
  cover_photo: string | null;
  profiles: ProfileRecipe[] | null;
}

export interface CommentReaction {
  comment_reaction_id: string;
  type: CommentReactionType | null;
}

export interface CommentMedia {
  __typename?: 'CommentMedia';
  type: string;
  /** Public address. */
  url: string | null;
  urlSource?: MediaSource | null;
}

/** A comment as all users receive it. */
export interface CommentWithoutReaction {
  /** A "FailedComment" is the text of a comment that couldn't be sent. */
  __typename?: 'Comment' | 'FailedComment';
  is_draft: boolean | null;
  /** Set for deleted comments. They stay as long as they have replies. */
  deleted_at: string | null;
  /** Whether the comment was changed after it was published. */
  is_edited: boolean | null;
  status: CommentStatus | null;
  comment_id: string;
  comment_type_id: string | null;
  recipe_id: string;
  recipe: CommentRecipe | null;
  /** Id of the author. */
  user_id: string;
  message: string | null;
  /** The comment to which a reply belongs. Requested so that its number of replies is updated, too. */
  parent_comment: { comment_id: string; replies_count: number | null } | null;
  created_at: string;
  /** Only set for replies. Replies can't have replies of their own. */
  parent_id: string | null;
  media: CommentMedia[] | null;
  replies_count: number | null;
  reactions_count: number | null;
  user_profile: BasicProfile | null;
  /** The author's rating of the recipe. */
  user_rating: { rating: number; rating_id: string } | null;
  type: CommentType | null;
  displayType: CommentDisplayType;
}

export interface Comment extends CommentWithoutReaction {
  /** Reaction of the signed-in user. */
  viewer_reaction: CommentReaction | null;
}

/** Progress of uploading a comment's photos. */
export interface CommentPhotoSubmission {
  __typename?: 'CommentPhotoSubmission';
  commentId: string;
  total: number;
  sent: number;
  state: CommentPhotoSendState;
  /** `localUrl` is the photo's address on the phone, until it has a public one. */
  media: (Pick<CommentMedia, '__typename' | 'type' | 'url'> & { localUrl: string | null })[] | null;
}

export interface CommentWithPhotoSubmission extends Comment {
  photoSubmission: CommentPhotoSubmission | null;
}

export type CommentsConnection = Page<{
  comments: CommentWithPhotoSubmission[] | null;
  total: number | null;
}>;
export type RepliesConnection = Page<{ replies: CommentWithPhotoSubmission[] | null; total: number | null }>;

export interface CommentWithReplies extends Comment {
  replies_connection: RepliesConnection | null;
}

/** Fields that change when a comment is liked. */
export type CommentLikes = Pick<Comment, 'comment_id' | 'recipe_id' | 'reactions_count' | 'viewer_reaction'>;

export interface RecipeCommentsVariables {
  recipe_id: string;
  /** Field and direction, for example "created_at-desc". */
  order_by?: string;
  /** An empty list includes all types. */
  comment_type_id?: string[];
  has_media?: boolean | null;
  limit?: number;
  after?: string | null;
}

export interface UpdateCommentVariables {
  commentId: string;
  recipeId: string;
  commentTypeId?: string;
  /** Added by the client after the photos are uploaded. */
  media?: { type: string; url: string }[];
  message?: string;
  parentId?: string;
}

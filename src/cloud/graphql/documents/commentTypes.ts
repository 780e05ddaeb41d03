import type {
  CommentDisplayType,
  CommentPhotoSendState,
  CommentReactionType,
  CommentStatus,
} from '@/cloud/graphql/enums';
import type { Page } from './cookingHistoryTypes';
import type { BasicProfile, MediaSource, ProfileRecipe } from './profileTypes';

/** What somebody says with a comment: a review, a question. */
export interface CommentType {
  comment_type_id: string;
  name: string | null;
}

export interface CommentRecipe {
  recipe_id: string;
  name: string | null;
  /** The model number of its appliance. */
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
  /** Its public address. */
  url: string | null;
  urlSource?: MediaSource | null;
}

/** As it is told to everybody. */
export interface CommentWithoutReaction {
  /** "FailedComment" is one that could not be sent, as it was written. */
  __typename?: 'Comment' | 'FailedComment';
  is_draft: boolean | null;
  /** A deleted comment stays while it has replies. */
  deleted_at: string | null;
  /** Changed after it was published. */
  is_edited: boolean | null;
  status: CommentStatus | null;
  comment_id: string;
  comment_type_id: string | null;
  recipe_id: string;
  recipe: CommentRecipe | null;
  /** Of the author. */
  user_id: string;
  message: string | null;
  /** Brings the count of a reply's parent along. */
  parent_comment: { comment_id: string; replies_count: number | null } | null;
  created_at: string;
  /** Of a reply. Replies have none of their own. */
  parent_id: string | null;
  media: CommentMedia[] | null;
  replies_count: number | null;
  reactions_count: number | null;
  user_profile: BasicProfile | null;
  /** What the author thinks of the recipe. */
  user_rating: { rating: number; rating_id: string } | null;
  type: CommentType | null;
  displayType: CommentDisplayType;
}

export interface Comment extends CommentWithoutReaction {
  /** Of the person who reads it. */
  viewer_reaction: CommentReaction | null;
}

/** How far a comment's photos are on their way. */
export interface CommentPhotoSubmission {
  __typename?: 'CommentPhotoSubmission';
  commentId: string;
  total: number;
  sent: number;
  state: CommentPhotoSendState;
  /** `localUrl` is where a photo is shown from before it has its public address. */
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

/** What liking changes. */
export type CommentLikes = Pick<Comment, 'comment_id' | 'recipe_id' | 'reactions_count' | 'viewer_reaction'>;

export interface RecipeCommentsVariables {
  recipe_id: string;
  /** A field and its direction: "created_at-desc". */
  order_by?: string;
  /** An empty list means all. */
  comment_type_id?: string[];
  has_media?: boolean | null;
  limit?: number;
  after?: string | null;
}

export interface UpdateCommentVariables {
  commentId: string;
  recipeId: string;
  commentTypeId?: string;
  /** The client puts it in once the photos are uploaded. */
  media?: { type: string; url: string }[];
  message?: string;
  parentId?: string;
}

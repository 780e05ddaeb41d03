/*
 * Translates a comment from the GraphQL schema into the props of the `Comment` card. Null fields
 * become undefined or a default, so the card needn't know the schema's nulls.
 */
import type { Comment, CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { CommentReactionType } from '@/cloud/graphql/enums';
import type { CommentProps } from '../card/Comment';
import { isDeleted } from '../data/isDeleted';
import { isFailedComment } from '../sending/failedComments';

/** A comment with the progress of its photo uploads, if its query includes that field. */
export type ListedComment = Comment & Partial<Pick<CommentWithPhotoSubmission, 'photoSubmission'>>;

/**
 * Compared with the name of the comment's type. Under another type, a rating by the user is left
 * out.
 */
const REVIEW = 'Review';

/**
 * The caller passes the age as text: "2h" becomes "2h (edited)" for an edited comment. `isChef`
 * needs an author ID, since otherwise a missing ID would equal the missing ID of a recipe profile.
 * Media without a `urlSource` are dropped from `images`.
 */
export function getCommentProps(comment: ListedComment, age: string): CommentProps {
  const { user_profile: author, recipe, type, media, photoSubmission } = comment;
  const { username, user_id: userId, pictureSource } = author ?? {};
  return {
    userId: userId ?? undefined,
    username: username ?? undefined,
    profilePicture: pictureSource ?? undefined,
    isChef: Boolean(userId) && recipe?.profiles?.some(({ profile }) => profile?.user_id === userId),
    info: age + (comment.is_edited ? ' (edited)' : ''),
    tag: type?.name ?? undefined,
    message: comment.message ?? undefined,
    rating: type?.name === REVIEW ? comment.user_rating?.rating : undefined,
    images: media?.flatMap(({ urlSource }) => urlSource ?? []),
    photoSubmission,
    displayType: comment.displayType,
    likesCount: comment.reactions_count ?? 0,
    liked: comment.viewer_reaction?.type === CommentReactionType.Like,
    repliesCount: comment.replies_count ?? 0,
    deleted: isDeleted(comment),
    isBeingSent: Boolean(comment.is_draft),
    hasFailed: isFailedComment(comment),
  };
}

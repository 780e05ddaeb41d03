/*
 * Builds the comment data that can be shown before the service has answered.
 * `createOptimisticComment` lays the known fields over a full set of placeholders and sets the
 * creation time to now. `getOptimisticMedia` takes photo URLs from the app's store and gives them
 * the shape of a comment's media.
 */
import { mergeFields } from '@/base/mergeFields';
import type { Comment, CommentMedia } from '@/cloud/graphql/documents/commentTypes';
import { CommentDisplayType, CommentReactionType } from '@/cloud/graphql/enums';
import { getStore } from '@/state/access/store';
import { photoStateByCommentIdSelector } from '@/state/comment/selectors';

/** Placeholder for IDs that are unknown until the service responds. */
export const TEMPORARY_ID = 'temp-id';

/**
 * Unknown fields are null instead of left out, because Apollo treats a cached record as incomplete
 * when a requested field is missing. The default reaction is a like, so pass `viewer_reaction:
 * null` for a comment without one.
 */
const placeholder = {
  __typename: 'Comment',
  comment_id: TEMPORARY_ID,
  comment_type_id: null,
  deleted_at: null,
  is_draft: null,
  is_edited: null,
  media: [],
  message: null,
  parent_comment: { __typename: 'Comment', comment_id: TEMPORARY_ID, replies_count: null },
  parent_id: null,
  reactions_count: null,
  recipe: {
    __typename: 'Recipe',
    name: null,
    recipe_id: null,
    device_used: null,
    cover_photo: null,
    profiles: [],
  },
  recipe_id: TEMPORARY_ID,
  replies_count: null,
  status: null,
  type: null,
  user_id: TEMPORARY_ID,
  user_profile: {
    __typename: 'Profile',
    display_picture: null,
    pictureSource: { __typename: 'Source', uri: 'temp-url' },
    user_id: null,
    username: null,
  },
  user_rating: { __typename: 'Rating', rating_id: '', rating: 0 },
  viewer_reaction: {
    __typename: 'CommentReaction',
    comment_reaction_id: TEMPORARY_ID,
    type: CommentReactionType.Like,
  },
  displayType: CommentDisplayType.Comment,
};

type Fields<Record> = { [Name in keyof Record]?: Record[Name] | undefined };

/**
 * Returns a complete comment as the service is expected to return it. Known fields replace the defaults, even with
 * null.
 */
export const createOptimisticComment = (known: Fields<Comment>): Comment =>
  mergeFields({ ...placeholder, created_at: new Date().toISOString() }, known) as unknown as Comment;

/** Returns the comment's photos that are already uploaded. */
export function getOptimisticMedia(commentId: string): CommentMedia[] {
  const photos = photoStateByCommentIdSelector(getStore().getState(), { commentId });
  // A photo without `data` adds nothing, because `flatMap` drops the empty array. No photos at all
  // give an empty list.
  const urls = Object.values(photos ?? {}).flatMap(({ data }) => data ?? []);
  return urls.map((url) => ({ __typename: 'CommentMedia', type: 'image', url }));
}

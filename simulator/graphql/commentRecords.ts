/*
 * Keeps comments and likes as records in the cloud's store and answers questions about them. A
 * reply is a comment too, linked to its parent by `parent_id`, while likes are records of their
 * own that point to a comment. Counts aren't stored: they are found by searching all records
 * whenever they are needed. The store is filled at the start with comments from the content, dated
 * relative to the cloud's clock.
 */
import type { Cloud } from '../cloud.ts';
import { earlierComments } from '../content/comments.ts';
import { throwGraphqlError } from './schemaPart.ts';

export interface CommentRecord {
  comment_id: string;
  recipe_id: string;
  user_id: string;
  /**
   * Null for a comment directly on the recipe. `listComments` returns only those.
   */
  parent_id: string | null;
  comment_type_id: string | null;
  is_draft: boolean;
  is_edited: boolean;
  message: string | null;
  media: { type: string; url: string }[];
  status: 'VIEWABLE' | 'BLOCKED';
  created_at: string;
  /**
   * Time of deletion, or null. The record remains, so that replies keep their parent.
   */
  deleted_at: string | null;
}

interface Reaction {
  comment_reaction_id: string;
  comment_id: string;
  user_id: string;
  type: 'LIKE';
  created_at: string;
}

type NewComment = Pick<CommentRecord, 'comment_id' | 'recipe_id' | 'user_id' | 'created_at'> &
  Partial<CommentRecord>;

/**
 * `known` comes last to override the defaults. The four members that `NewComment` requires have
 * none.
 */
export const createCommentRecord = (known: NewComment): CommentRecord => ({
  parent_id: null,
  comment_type_id: null,
  is_draft: false,
  is_edited: false,
  message: null,
  media: [],
  status: 'VIEWABLE',
  deleted_at: null,
  ...known,
});

export const commentsOf = (cloud: Cloud) => cloud.store.records<CommentRecord>('comments');
export const reactionsOf = (cloud: Cloud) => cloud.store.records<Reaction>('comment reactions');

export const reactionsTo = (cloud: Cloud, id: string) =>
  reactionsOf(cloud)
    .all()
    .filter(({ comment_id }) => comment_id === id);

/**
 * Drafts and deleted replies don't count, so a deleted comment leaves `listComments` once its last
 * reply is deleted.
 */
export const repliesTo = (cloud: Cloud, id: string) =>
  commentsOf(cloud)
    .all()
    .filter(({ parent_id, is_draft, deleted_at }) => parent_id === id && !is_draft && !deleted_at);

/** The published comments on a recipe. A deleted comment stays in the list while it has replies. */
export const listComments = (cloud: Cloud, recipeId: string) =>
  commentsOf(cloud)
    .all()
    .filter(({ recipe_id, parent_id, is_draft }) => recipe_id === recipeId && !parent_id && !is_draft)
    .filter(({ comment_id, deleted_at }) => !deleted_at || repliesTo(cloud, comment_id).length > 0);

/** Sorts comments by an order like "reactions_count-desc". Equal comments stay sorted by time. */
export function sortComments(cloud: Cloud, comments: CommentRecord[], order: string) {
  // "replies_count-desc" gives "replies_count" and "desc". Any direction other than "desc" sorts
  // ascending.
  const [field = '', direction = 'asc'] = order.split('-');
  const keys: Record<string, ((comment: CommentRecord) => number) | undefined> = {
    created_at: (comment) => Date.parse(comment.created_at),
    reactions_count: (comment) => reactionsTo(cloud, comment.comment_id).length,
    replies_count: (comment) => repliesTo(cloud, comment.comment_id).length,
  };
  const keyOf = keys[field] ?? throwGraphqlError(`Comments can't be ordered by "${order}"`);
  const sign = direction === 'desc' ? -1 : 1;
  // The sort is stable: comments with equal keys keep the order in which they were passed in.
  return comments.toSorted((one, other) => sign * (keyOf(one) - keyOf(other)));
}

const HOUR_MS = 3_600_000;

/** Adds the comments that exist from the start. Existing records aren't changed. */
export function addEarlierComments(cloud: Cloud) {
  const timeBefore = (hours: number) => new Date(cloud.now() - hours * HOUR_MS).toISOString();
  // Looks for the id first, so that a stored comment keeps later edits or its deletion.
  const add = (comment: CommentRecord) =>
    commentsOf(cloud).get(comment.comment_id) ?? commentsOf(cloud).put(comment.comment_id, comment);

  for (const [recipe_id, said] of Object.entries(earlierComments)) {
    for (const [
      index,
      { by, hoursAgo, type, photos, likedBy, replies, message, isBlocked },
    ] of said.entries()) {
      // Ids come from the position: the second comment on recipe "r" is "r-2" and its first reply
      // "r-2-1". Add new content at the end of a list, as an insertion would shift the ids after
      // it.
      const comment_id = `${recipe_id}-${index + 1}`;
      const comment = { comment_id, recipe_id, user_id: by, message, created_at: timeBefore(hoursAgo) };
      const status = isBlocked ? 'BLOCKED' : 'VIEWABLE';
      const media = (photos ?? []).map((url) => ({ type: 'image', url }));
      add(createCommentRecord({ ...comment, status, media, comment_type_id: type ?? 'general' }));
      for (const [place, reply] of (replies ?? []).entries()) {
        const answer = { user_id: reply.by, message: reply.message, created_at: timeBefore(reply.hoursAgo) };
        add(
          createCommentRecord({
            ...answer,
            comment_id: `${comment_id}-${place + 1}`,
            recipe_id,
            parent_id: comment_id,
          }),
        );
      }
      for (const [place, user_id] of (likedBy ?? []).entries()) {
        // Combines comment and user, so that a user has one like per comment.
        const id = `${comment_id}-${user_id}`;
        // Likes follow the comment at intervals of an hour: for a comment 10 hours ago, they are
        // 9, 8 and 7 hours old.
        const created_at = timeBefore(hoursAgo - 1 - place);
        reactionsOf(cloud).put(id, {
          comment_reaction_id: id,
          comment_id,
          user_id,
          type: 'LIKE',
          created_at,
        });
      }
    }
  }
}

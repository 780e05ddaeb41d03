import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { commentTypes, reportTypes } from '../content/comments.ts';
import { expandMediaPaths } from '../frame/media.ts';
import { findProfile } from '../services/profiles.ts';
import { findRecipe } from '../services/recipes.ts';
import { addNotice } from '../services/userActivity.ts';
import {
  type CommentRecord,
  commentsOf,
  createCommentRecord,
  listComments,
  reactionsOf,
  reactionsTo,
  repliesTo,
  sortComments,
} from './commentRecords.ts';
import { publish, subscribe } from './events.ts';
import { profileOf } from './people.ts';
import { findRating, recipeOf } from './recipes.ts';
import { pageOf, type RequestContext, type SchemaPart, throwGraphqlError } from './schemaPart.ts';

type CommentInput = Partial<
  Pick<CommentRecord, 'is_draft' | 'recipe_id' | 'parent_id' | 'comment_type_id' | 'message' | 'media'>
>;

const reportsOf = (cloud: Cloud) => cloud.store.records<object>('comment reports');

const timeOf = (cloud: Cloud) => new Date(cloud.now()).toISOString();

export const show = (cloud: Cloud, comment: CommentRecord) => ({
  ...comment,
  media: expandMediaPaths(cloud.url, comment.media),
  recipe: () => recipeOf(cloud, comment.recipe_id),
  parent_comment() {
    const parent = comment.parent_id && commentsOf(cloud).get(comment.parent_id);
    return parent ? show(cloud, parent) : null;
  },
  replies_count: () => repliesTo(cloud, comment.comment_id).length,
  reactions_count: () => reactionsTo(cloud, comment.comment_id).length,
  user_profile: () => profileOf(cloud, comment.user_id),
  user_rating: () => findRating(cloud, comment.user_id, comment.recipe_id),
  type: commentTypes.find(({ comment_type_id }) => comment_type_id === comment.comment_type_id),
  viewer_reaction: (_args: unknown, { caller }: RequestContext) =>
    reactionsTo(cloud, comment.comment_id).find(({ user_id }) => user_id === caller.account.id),
  replies_connection({ disable_paging, order_by, ...page }: Connection) {
    const replies = sortComments(cloud, repliesTo(cloud, comment.comment_id), order_by ?? 'created_at');
    const { items, ...rest } = pageOf(replies, disable_paging ? { limit: replies.length } : page);
    return { ...rest, replies: items.map((reply) => show(cloud, reply)) };
  },
});

interface Connection {
  after?: string | null;
  limit?: number | null;
  order_by?: string | null;
  disable_paging?: boolean | null;
}

function save(cloud: Cloud, comment: CommentRecord) {
  commentsOf(cloud).put(comment.comment_id, comment);
  const shown = show(cloud, comment);
  if (!comment.is_draft) publish(cloud, 'commentChanged', 'recipe_id', shown);
  return shown;
}

export function find(cloud: Cloud, id: string, recipeId?: string): CommentRecord {
  const comment = commentsOf(cloud).get(id);
  const isFound = comment && (recipeId === undefined || comment.recipe_id === recipeId);
  return isFound ? comment : throwGraphqlError('There is no such comment');
}

function findOwnComment(cloud: Cloud, userId: string, id: string, recipeId?: string) {
  const comment = find(cloud, id, recipeId);
  return comment.user_id === userId ? comment : throwGraphqlError("This is somebody else's comment");
}

function check(cloud: Cloud, comment: CommentRecord): CommentRecord {
  findRecipe(comment.recipe_id);
  const parent = comment.parent_id && find(cloud, comment.parent_id, comment.recipe_id);
  if (parent && (parent.parent_id || parent.is_draft)) throwGraphqlError('Only comments have replies');
  if (comment.is_draft) return comment;
  if (!comment.message?.trim()) throwGraphqlError('A comment needs a message');
  if (comment.media.some(({ type, url }) => type !== 'image' || !/^(https?:|media\/)/.test(url))) {
    throwGraphqlError('A photo must have a public address');
  }
  return comment;
}

function notifyOfReply(cloud: Cloud, { comment_id, parent_id, user_id, message }: CommentRecord) {
  const parent = parent_id && commentsOf(cloud).get(parent_id);
  if (!parent || parent.user_id === user_id) return;
  const params = { parentCommentId: parent_id, commentId: comment_id };
  addNotice(cloud, {
    user_id: parent.user_id,
    title: `${findProfile(cloud, user_id)?.username ?? 'Somebody'} answered your comment`,
    body: message ?? '',
    notification_data: {
      type: 'navigation',
      navigation: JSON.stringify({ routeName: 'Replies', params }),
    },
  });
}

/** Returns the members that the input contains. An update leaves the comment's other members unchanged. */
const getDefinedMembers = (input: CommentInput) =>
  Object.fromEntries(Object.entries(input).filter(([, value]) => value !== undefined));

export function createComment(cloud: Cloud, userId: string, input: CommentInput) {
  const known = { comment_id: randomUUID(), recipe_id: '', user_id: userId, created_at: timeOf(cloud) };
  const comment = check(cloud, createCommentRecord({ ...known, ...getDefinedMembers(input) }));
  if (!comment.is_draft) notifyOfReply(cloud, comment);
  return save(cloud, comment);
}

function updateComment(cloud: Cloud, stored: CommentRecord, input: CommentInput) {
  if (stored.deleted_at) throwGraphqlError('This comment was deleted');
  const times = stored.is_draft ? { created_at: timeOf(cloud) } : { is_edited: true };
  const media = input.media ?? stored.media;
  const comment = check(cloud, { ...stored, ...times, ...getDefinedMembers(input), media });
  if (stored.is_draft && !comment.is_draft) notifyOfReply(cloud, comment);
  return save(cloud, comment);
}

export const deleteComment = (cloud: Cloud, comment: CommentRecord) =>
  save(cloud, { ...comment, deleted_at: timeOf(cloud) });

export const blockComment = (cloud: Cloud, id: string) =>
  save(cloud, { ...find(cloud, id), status: 'BLOCKED' });

function publishReactions(cloud: Cloud, comment: CommentRecord) {
  const shown = show(cloud, comment);
  publish(cloud, 'commentReactionChanged', 'recipe_id', shown);
  return shown;
}

/** Adds a like, unless the user already likes the comment. */
export function likeComment(cloud: Cloud, userId: string, id: string) {
  const comment = find(cloud, id);
  const known = reactionsTo(cloud, id).some(({ user_id }) => user_id === userId);
  const comment_reaction_id = randomUUID();
  const own = { comment_reaction_id, user_id: userId, created_at: timeOf(cloud) };
  const reaction = { ...own, comment_id: id, type: 'LIKE' } as const;
  if (!known) reactionsOf(cloud).put(comment_reaction_id, reaction);
  return publishReactions(cloud, comment);
}

export const comments: SchemaPart = {
  types: `
    enum CommentStatus { BLOCKED VIEWABLE }
    enum CommentReactionType { LIKE }
    type CommentMedia { type: String url: String }
    type CommentType { comment_type_id: ID! name: String }
    type ReportType { report_type_id: ID! name: String }
    type CommentReaction { comment_reaction_id: ID! type: CommentReactionType comment: Comment }
    type Comment {
      comment_id: ID!
      comment_type_id: ID
      type: CommentType
      recipe_id: ID!
      recipe: Recipe
      user_id: ID!
      user_profile: Profile
      user_rating: Rating
      parent_id: ID
      parent_comment: Comment
      is_draft: Boolean
      is_edited: Boolean
      message: String
      media: [CommentMedia]
      status: CommentStatus
      created_at: String!
      deleted_at: String
      replies_count: Int
      reactions_count: Int
      viewer_reaction: CommentReaction
      replies_connection(after: String, disable_paging: Boolean, limit: Int, order_by: String): RepliesConnection
    }
    type RepliesConnection { after: String has_more: Boolean! total: Int! replies: [Comment] }
    type CommentsConnection { after: String has_more: Boolean! total: Int! comments: [Comment] }
    type CommentReport { comment_id: ID! status: String }
    type DeletedForGood { success: Boolean }
    input CommentMediaInput { type: String! url: String! }
    input CommentReactionInput { comment_id: ID! type: CommentReactionType! }
    input CommentReportInput { comment_id: ID! message: String report_type_id: ID! }
    input CommentInput {
      comment_type_id: ID
      is_draft: Boolean
      media: [CommentMediaInput]
      message: String
      parent_id: ID
      recipe_id: ID
    }

    extend type Query {
      comment(comment_id: ID!): Comment
      commentTypes: [CommentType!]!
      reportTypes: [ReportType!]!
      recipeComments(
        after: String
        comment_type_id: [String]
        recipe_id: ID!
        has_media: Boolean
        limit: Int
        order_by: String
      ): CommentsConnection
    }
    extend type Mutation {
      commentCreate(comment: CommentInput!): Comment
      commentUpdate(comment: CommentInput!, comment_id: ID!, recipe_id: ID!): Comment
      commentDelete(comment_id: ID!, recipe_id: ID!): Comment
      commentDeletePermanently(comment_id: ID!): DeletedForGood
      commentReactionAdd(reaction: CommentReactionInput!, recipe_id: ID!): Comment
      commentReactionRemove(comment_reaction_id: ID!, recipe_id: ID!, comment_id: ID!): Comment
      commentReportCreate(report: CommentReportInput!): CommentReport
    }
    extend type Subscription {
      commentChanged(recipe_id: ID!): Comment
      commentReactionChanged(recipe_id: ID!): Comment
    }`,

  fields: {
    comment({ comment_id }, { cloud }) {
      const comment = commentsOf(cloud).get(comment_id);
      return comment && !comment.is_draft ? show(cloud, comment) : null;
    },
    commentTypes: () => commentTypes,
    reportTypes: () => reportTypes,
    recipeComments({ recipe_id, comment_type_id: types, has_media, order_by, ...page }, { cloud }) {
      const listed = listComments(cloud, recipe_id)
        .filter((comment) => !types?.length || types.includes(comment.comment_type_id))
        .filter(({ media }) => !has_media || media.length > 0);
      const { items, ...rest } = pageOf(sortComments(cloud, listed, order_by ?? 'created_at-desc'), page);
      return { ...rest, comments: items.map((comment) => show(cloud, comment)) };
    },

    commentCreate: ({ comment }, { cloud, caller }) => createComment(cloud, caller.account.id, comment),
    commentUpdate({ comment, comment_id, recipe_id }, { cloud, caller }) {
      return updateComment(cloud, findOwnComment(cloud, caller.account.id, comment_id, recipe_id), comment);
    },
    commentDelete({ comment_id, recipe_id }, { cloud, caller }) {
      const comment = findOwnComment(cloud, caller.account.id, comment_id, recipe_id);
      if (comment.is_draft || comment.deleted_at) throwGraphqlError('There is no such comment');
      return deleteComment(cloud, comment);
    },
    commentDeletePermanently({ comment_id }, { cloud, caller }) {
      if (!findOwnComment(cloud, caller.account.id, comment_id).is_draft)
        throwGraphqlError('This comment is published');
      return { success: commentsOf(cloud).remove(comment_id) };
    },
    commentReactionAdd: ({ reaction }, { cloud, caller }) =>
      likeComment(cloud, caller.account.id, reaction.comment_id),
    commentReactionRemove({ comment_reaction_id: id, comment_id }, { cloud, caller }) {
      const own = reactionsTo(cloud, comment_id).find(({ user_id }) => user_id === caller.account.id);
      if (own?.comment_reaction_id !== id) throwGraphqlError('There is no such reaction');
      reactionsOf(cloud).remove(id);
      return publishReactions(cloud, find(cloud, comment_id));
    },
    commentReportCreate({ report }, { cloud, caller }) {
      const { comment_id } = find(cloud, report.comment_id);
      const isKnown = reportTypes.some(({ report_type_id }) => report_type_id === report.report_type_id);
      if (!isKnown) throwGraphqlError('There is no such reason');
      const key = `${comment_id}/${caller.account.id}`;
      if (reportsOf(cloud).get(key)) {
        throwGraphqlError('Unique constraint failed on the constraint: `comment_id_user_id_UNIQUE`');
      }
      reportsOf(cloud).put(key, report);
      return { comment_id, status: 'OPEN' };
    },

    commentChanged: ({ recipe_id }, { cloud }) => subscribe(cloud, 'commentChanged', recipe_id),
    commentReactionChanged: ({ recipe_id }, { cloud }) =>
      subscribe(cloud, 'commentReactionChanged', recipe_id),
  },
};

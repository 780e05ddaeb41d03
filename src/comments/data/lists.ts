import type { Reference, StoreObject } from '@apollo/client';
import { cache } from '@/cloud/graphql/client';
import { CommentWithRepliesFragmentDoc, GetRecipeCommentsDocument } from '@/cloud/graphql/documents/comments';
import type {
  Comment,
  CommentWithoutReaction,
  CommentWithPhotoSubmission,
  RecipeCommentsVariables,
} from '@/cloud/graphql/documents/commentTypes';
import { SCREENS } from '@/navigation/screens';

interface Connection {
  comments?: CommentWithPhotoSubmission[] | null;
  replies?: CommentWithPhotoSubmission[] | null;
  total: number | null;
}

/** Returns a GraphQL connection with the comment added. Returns it unchanged if it already contains the comment. */
function addCommentOrReplyToConnection<Page extends Connection>(
  connection: Page,
  incoming: Comment,
  location: 'append' | 'prepend',
): Page {
  const name = 'replies' in connection ? 'replies' : 'comments';
  const list = connection[name] ?? [];
  if (list.some(({ comment_id }) => comment_id === incoming.comment_id)) return connection;
  const comments = location === 'append' ? [...list, incoming] : [incoming, ...list];
  return { ...connection, [name]: comments, total: (connection.total ?? 0) + 1 };
}

/**
 * Puts a new comment first in the list that it was written from, whatever the list's order. Does nothing if the list is
 * filtered by type and the comment has another type.
 */
export function prependRecipeCommentsQuery({
  queryVariables,
  comment,
}: {
  queryVariables: RecipeCommentsVariables;
  comment: Comment | null | undefined;
}): void {
  const list = { query: GetRecipeCommentsDocument, variables: queryVariables, overwrite: true };
  cache.updateQuery(list, (data) => {
    if (!data?.recipeComments || !comment) return undefined;
    const { comment_type_id: type } = comment;
    const types = queryVariables.comment_type_id;
    if (type && types?.length && !types.includes(type)) return undefined;
    return { recipeComments: addCommentOrReplyToConnection(data.recipeComments, comment, 'prepend') };
  });
}

/** Adds a reply to the end of its thread, if the thread was loaded before. */
export function appendReplyToComment(reply: Comment | null | undefined): void {
  if (!reply?.parent_id) return;
  const parent = {
    id: cache.identify({ __typename: 'Comment', comment_id: reply.parent_id }),
    fragment: CommentWithRepliesFragmentDoc,
    fragmentName: 'CommentWithReplies',
  };
  cache.updateFragment(parent, (data) => {
    if (!data?.replies_connection) return undefined;
    const replies_connection = addCommentOrReplyToConnection(data.replies_connection, reply, 'append');
    return { ...data, replies_connection };
  });
}

interface Navigation {
  getState(): { routes: readonly { name: string; params?: object }[] } | undefined;
}

/** Adds another user's reply if its thread is open. */
export function checkAppendReplySubscription(
  comment: CommentWithoutReaction | null | undefined,
  navigation: Navigation,
): void {
  if (!comment) return;
  const top = navigation.getState()?.routes.at(-1);
  const { parentCommentId } = (top?.params ?? {}) as { parentCommentId?: string };
  if (top?.name !== SCREENS.REPLIES || parentCommentId !== comment.parent_id) return;
  appendReplyToComment({ ...comment, viewer_reaction: null });
}

interface StoredPage extends StoreObject {
  comments?: Reference[];
  replies?: Reference[];
  total?: number;
}

/** Returns a modifier for the Apollo cache that removes a comment from a list and reduces the list's total. */
const withoutComment =
  (list: 'comments' | 'replies', id: string | undefined) =>
  (page: StoreObject | Reference | null): StoreObject | Reference | null => {
    const { [list]: stored = [], total = 0 } = (page ?? {}) as StoredPage;
    const others = stored.filter(({ __ref }) => __ref !== id);
    if (others.length === stored.length) return page;
    return { ...page, [list]: others, total: Math.max(0, total - 1) };
  };

/**
 * Removes a deleted comment from all lists and their totals. Returns false if the comment stays because it has replies
 * or isn't deleted.
 */
export function evictDeletedComment(
  comment: Pick<Comment, 'comment_id' | 'parent_id' | 'deleted_at' | 'replies_count'> | null | undefined,
): boolean {
  if (!comment?.deleted_at || comment.replies_count) return false;
  const id = cache.identify({ __typename: 'Comment', comment_id: comment.comment_id });
  cache.modify({ fields: { recipeComments: withoutComment('comments', id) } });
  if (comment.parent_id) {
    const parent = cache.identify({ __typename: 'Comment', comment_id: comment.parent_id });
    cache.modify({ id: parent, fields: { replies_connection: withoutComment('replies', id) } });
  }
  cache.evict({ id });
  cache.gc();
  return true;
}

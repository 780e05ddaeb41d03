/*
 * Lets control requests list, write and change comments in the name of the known commenters. Each
 * handler checks the body against a shape and then calls the same comment functions that serve
 * GraphQL. Those report problems as GraphQLError, which attempt turns into an answer with status
 * 400.
 */
import { GraphQLError } from 'graphql';
import { type Commenter, commenters } from '../content/comments.ts';
import { HttpError, type HttpRequest, readJsonBody } from '../frame/http.ts';
import { checkShape, type ShapedData } from '../frame/shape.ts';
import { commentsOf, reactionsTo } from '../graphql/commentRecords.ts';
import { blockComment, createComment, deleteComment, find, likeComment } from '../graphql/comments.ts';
import type { Simulation } from '../simulation.ts';

const names = Object.keys(commenters) as Commenter[];
/**
 * The undefined in the list of names allows a body without `by`; the handler then fills in a
 * default name.
 */
const writeShape = {
  by: [...names, undefined],
  /** Id of the recipe for a new comment. Replies have a `parent_id` instead. */
  recipe_id: 'text?',
  parent_id: 'text?',
  message: 'text',
  hasPhoto: 'boolean?',
} as const;
const changeShape = {
  comment_id: 'text',
  by: [...names, undefined],
  change: ['like', 'delete', 'block'],
} as const;

/**
 * Other errors are thrown on unchanged, so that a fault in the simulator doesn't look like a bad
 * request.
 */
function attempt<Result>(change: () => Result): Result {
  try {
    return change();
  } catch (error) {
    if (error instanceof GraphQLError) throw new HttpError(400, 'BadRequest', error.message);
    throw error;
  }
}

/** Control requests that make other users write, like or delete comments while the user has the app open. */
export const commentOperations: Record<string, (request: HttpRequest, simulation: Simulation) => unknown> = {
  'GET /comments': (_request, simulation) =>
    commentsOf(simulation)
      .all()
      .filter(({ is_draft }) => !is_draft)
      .toReversed()
      .map((comment) => ({ ...comment, likes: reactionsTo(simulation, comment.comment_id).length })),
  'POST /comments': (request, simulation) => {
    const body = checkShape(readJsonBody(request), writeShape, 'comment') as ShapedData<typeof writeShape>;
    const { by = 'nora', parent_id, recipe_id = '', message, hasPhoto } = body;
    return attempt(() => {
      // A reply belongs to the recipe of its parent, whatever `recipe_id` says. The lookup is
      // inside attempt so that its GraphQLError is translated too. A photo on a reply to a comment
      // on recipe 'r7' therefore gets the URL 'media/r7.jpg'.
      const recipe = parent_id ? find(simulation, parent_id).recipe_id : recipe_id;
      const media = hasPhoto ? [{ type: 'image', url: `media/${recipe}.jpg` }] : [];
      const { comment_id } = createComment(simulation, by, { recipe_id: recipe, parent_id, message, media });
      return { comment_id };
    });
  },
  'POST /comments/change': (request, simulation) => {
    const body = checkShape(readJsonBody(request), changeShape, 'change') as ShapedData<typeof changeShape>;
    const { comment_id, by = 'nora', change } = body;
    attempt(() => {
      // Only a like needs to know who acts; for the other two changes `by` has no effect.
      if (change === 'like') likeComment(simulation, by, comment_id);
      if (change === 'delete') deleteComment(simulation, find(simulation, comment_id));
      if (change === 'block') blockComment(simulation, comment_id);
    });
  },
};

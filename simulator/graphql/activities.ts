/*
 * Builds the activity feed of a user from three kinds of stored records: comments, reactions and
 * ratings. They are brought into a common form with id, type and time, merged and sorted. The
 * resolver then checks whether the caller may see them, filters them by type and cuts out a page.
 */
import type { Cloud } from '../cloud.ts';
import { type CommentRecord, commentsOf, reactionsOf } from './commentRecords.ts';
import { show } from './comments.ts';
import { profileOf } from './people.ts';
import { ratingsOf, recipeOf } from './recipes.ts';
import { pageOf, type SchemaPart } from './schemaPart.ts';

/** A user's comments, likes and ratings, the newest first. Deleted ones are left out. */
function listActivities(cloud: Cloud, userId: string) {
  const isTheirs = ({ user_id }: { user_id: string }) => user_id === userId;
  // Passes undefined through, so that a reaction whose comment isn't found gets no `comment`
  // instead of failing.
  const showComment = (comment: CommentRecord | undefined) => comment && show(cloud, comment);
  const commentActivities = commentsOf(cloud)
    .all()
    .filter((comment) => isTheirs(comment) && !comment.is_draft && !comment.deleted_at)
    .map((comment) => ({
      social_activity_id: comment.comment_id,
      activity_type: 'COMMENT',
      created_at: comment.created_at,
      // A function, so that sorting, filtering and paging don't build the details. `__typename`
      // tells which member of the union `Activity` it is.
      activity: () => ({ __typename: 'Comment', ...showComment(comment) }),
    }));
  const liked = reactionsOf(cloud)
    .all()
    .filter(isTheirs)
    .map((reaction) => ({
      social_activity_id: reaction.comment_reaction_id,
      activity_type: 'REACTION',
      created_at: reaction.created_at,
      activity: () => ({
        __typename: 'CommentReaction',
        ...reaction,
        comment: showComment(commentsOf(cloud).get(reaction.comment_id)),
      }),
    }));
  const rated = ratingsOf(cloud)
    .all()
    .filter(isTheirs)
    .map((rating) => ({
      social_activity_id: rating.rating_id,
      activity_type: 'RATING',
      created_at: rating.created_at,
      activity: () => ({ __typename: 'Rating', ...rating, recipe: recipeOf(cloud, rating.recipe_id) }),
    }));
  // `toSorted` is stable: at equal times, comments come before reactions and reactions before
  // ratings.
  return [...commentActivities, ...liked, ...rated].toSorted(
    (one, other) => Date.parse(other.created_at) - Date.parse(one.created_at),
  );
}

export const activities: SchemaPart = {
  types: `
    enum SocialActivityType { COMMENT RATING REACTION }
    union Activity = Comment | CommentReaction | Rating
    type SocialActivity {
      social_activity_id: ID!
      activity_type: SocialActivityType!
      created_at: String!
      activity: Activity
    }
    type SocialActivities { after: String has_more: Boolean! total: Int! social_activities: [SocialActivity!]! }

    extend type Query {
      socialActivities(
        user_id: ID!
        activity_type: [SocialActivityType]
        limit: Int
        after: String
      ): SocialActivities
    }`,
  fields: {
    socialActivities({ user_id, activity_type: types, ...page }, { cloud, caller }) {
      // Callers see their own activities even if these aren't public. For others, a private or
      // unknown profile gives an empty list rather than an error.
      const isShown = user_id === caller.account.id || profileOf(cloud, user_id)?.is_activity_public;
      const all = isShown ? listActivities(cloud, user_id) : [];
      // Filters before paging, so that `limit` and `after` apply to the chosen types only. Without
      // types, or with an empty list, there is no filter.
      const { items, ...rest } = pageOf(
        all.filter(({ activity_type }) => !types?.length || types.includes(activity_type)),
        page,
      );
      return { ...rest, social_activities: items };
    },
  },
};

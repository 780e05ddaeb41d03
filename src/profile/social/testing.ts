/*
 * Provides an in-memory GraphQL service for tests of profiles, with sample pictures, recipes and
 * activities. `startProfileService` replaces the link of the shared client, so each operation is
 * answered by a function that is looked up by its name. Saving changes a profile held by that
 * call, and later queries return the changed version. The returned lists stay connected to the
 * service: tests read what was saved or asked, and add messages to make saves fail.
 */
import { ApolloLink } from '@apollo/client';
import { Observable } from 'rxjs';
import { graphqlClient } from '@/cloud/graphql/client';
import type { ProfileInput } from '@/cloud/graphql/documents/profileTypes';
import { provideProfilePictureSource } from '@/ui/design/legacy/avatar/profilePictureSource';

/**
 * Puts the whole picture into its address, so it loads without a network. The markup must be
 * encoded, because characters such as # and % have a meaning of their own in an address.
 */
const draw = (color: string) => {
  const circle = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"><path fill="${color}" d="M0 0h1v1H0"/></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(circle)}`;
};

export const defaultImages = [
  ...['tomato', 'gold', 'orchid', 'teal', 'plum', 'salmon', 'peru', 'navy', 'olive', 'pink', 'tan', 'gray'],
].map((id) => ({ __typename: 'ProfileDefaultImage', profile_default_image_id: id, path: draw(id) }));

const numbers = [
  'num_recipes_cooked',
  'num_times_temps_cooked',
  'num_manual_cooked',
  'recipes_rated',
  'recipes_reviewed',
];
/**
 * Gives every field a value, null if need be. Apollo Client treats a requested field that is
 * absent from a response as missing data, and then can't read the complete result from its cache.
 */
const blank = {
  __typename: 'Profile',
  user_id: 'U1',
  username: null,
  bio: null,
  picture: null,
  profile_default_image: null,
  profile_default_image_id: null,
  use_default_picture: null,
  is_activity_public: true,
  is_smart_cooker_owner: null,
  is_smart_thermometer_owner: null,
  recipes: [],
  ...Object.fromEntries(numbers.map((name) => [name, 0])),
};

const dish = { __typename: 'Recipe', recipe_id: 'stew', name: 'Beef Stew with Red Wine', cover_photo: null };
const card = { ...dish, total_time: 5400, appliance_id: null, device_used: 'TP21-6-WIFI', profiles: [] };

/**
 * The recipes differ only in their id, which the cache needs to keep them apart.
 */
export const createRecipes = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ ...card, recipe_id: `stew-${index}` }));

const HOUR_MS = 3_600_000;
const contents = [
  { __typename: 'Rating', rating_id: 'r', rating: 4, recipe: dish },
  {
    __typename: 'Comment',
    comment_id: 'c',
    message: 'Even better the next day',
    parent_id: null,
    recipe: dish,
  },
  {
    __typename: 'CommentReaction',
    comment_reaction_id: 'l',
    type: 'LIKE',
    comment: {
      ...{ __typename: 'Comment', comment_id: 'd', message: 'Buy this', parent_id: null, recipe: dish },
      ...{ status: 'BLOCKED', deleted_at: null },
    },
  },
];
const kinds = { Rating: 'RATING', Comment: 'COMMENT', CommentReaction: 'REACTION' };

/** Ratings, comments and likes in turn, one every two days. */
const activities = Array.from({ length: 14 }, (_, index) => {
  // With three contents, index 4 gives 4 % 3 = 1, a comment. The 14 activities are 5 ratings, 5
  // comments and 4 likes. The first is one hour old and the second 49 hours, so the newest comes
  // first.
  const activity = contents[index % contents.length];
  return {
    __typename: 'SocialActivity',
    social_activity_id: `a${index}`,
    activity_type: kinds[activity?.__typename as keyof typeof kinds],
    created_at: new Date(Date.now() - (1 + index * 48) * HOUR_MS).toISOString(),
    activity,
  };
});

interface ActivityVariables {
  user_id: string;
  activity_type?: string[] | null;
  limit: number;
  after?: string | null;
}

/**
 * Returns one page. `after` is the end of the previous page, written as a text. With 14 activities
 * and a limit of 5, the pages end at 5, 10 and 15. The last has 4 entries and `after` is null,
 * because 15 isn't below 14. Null or an empty list of types means no filter.
 */
function readActivities({ activity_type: types, limit, after }: ActivityVariables) {
  const found = activities.filter((one) => !types?.length || types.includes(one.activity_type));
  const end = Number(after ?? 0) + limit;
  const has_more = end < found.length;
  return {
    __typename: 'SocialActivities',
    after: has_more ? String(end) : null,
    has_more,
    total: found.length,
    social_activities: found.slice(end - limit, end),
  };
}

/**
 * Starts a fake in-memory server for profiles. It has the signed-in user's profile in `stored`, and another user's
 * profile in `other`.
 */
export function startProfileService(stored?: object, other?: object) {
  let profile = stored as ProfileInput | undefined;
  const activityRequests: ActivityVariables[] = [];
  const saved: ProfileInput[] = [];
  const refusals: string[] = [];
  const findImage = (id?: string) => defaultImages.find((image) => image.profile_default_image_id === id);
  // Builds the full profile from the current values. `display_picture` follows
  // `use_default_picture`: for a profile with gold it is the path of gold, otherwise the user's
  // own picture, or null if there is none.
  const read = () => {
    const image = findImage(profile?.profile_default_image_id);
    const display_picture = profile?.use_default_picture ? image?.path : profile?.picture;
    return { ...blank, ...profile, display_picture: display_picture ?? null };
  };

  const responses: Record<string, (variables: Record<string, unknown>) => object> = {
    GetProfiles: () => ({ profiles: profile ? [read()] : [] }),
    GetBasicProfiles: () => ({ profiles: profile ? [read()] : [] }),
    // Answers with the same other profile for any id, and repeats the requested id in it. Without
    // `other`, the request fails.
    GetProfile: ({ user_id }) => {
      if (!other) throw new Error('Out of order');
      return { profile: { ...blank, display_picture: null, ...other, user_id } };
    },
    GetSocialActivities(variables) {
      activityRequests.push(variables as unknown as ActivityVariables);
      return { socialActivities: readActivities(variables as unknown as ActivityVariables) };
    },
    GetAppliances: () => ({ appliances: [] }),
    GetProfileDefaultImages: () => ({ profileDefaultImages: defaultImages }),
    GetProfileDefaultImage: ({ profile_default_image_id: id }) => ({
      profileDefaultImage: findImage(id as string) ?? null,
    }),
    AddUserProfile: (variables) => ({ userProfileAdd: save(variables.profile as ProfileInput) }),
    UpdateUserProfile: (variables) => ({ userProfileUpdate: save(variables.profile as ProfileInput) }),
  };
  // Records the change before it can be refused, so `saved` lists failed attempts too. A refusal
  // leaves the stored profile as it was.
  function save(change: ProfileInput) {
    saved.push(change);
    // Each message is used for one save. If there are several, the one added last is used first.
    const errorMessage = refusals.pop();
    if (errorMessage) throw new Error(errorMessage);
    // Fields that the change leaves out keep their values. A new object is made, so the caller's
    // `stored` isn't modified.
    profile = { ...profile, ...change };
    return read();
  }

  graphqlClient.setLink(
    new ApolloLink(
      ({ operationName = '', variables }) =>
        new Observable((observer) => {
          try {
            observer.next({ data: responses[operationName]?.(variables) as Record<string, unknown> });
            observer.complete();
          } catch (error) {
            // An error thrown by a response function ends the request with that error, and its
            // message reaches the form.
            observer.error(error);
          }
        }),
    ),
  );
  // The random picture is fixed to teal, so that tests can expect its id.
  provideProfilePictureSource({
    getRandom: async () => ({ id: 'teal', path: findImage('teal')?.path ?? '' }),
    resize: (address) => address,
  });
  return { saved, refusals, asked: activityRequests };
}

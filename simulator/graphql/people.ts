/*
 * Serves users' public profiles and lets callers create and change their own. A profile is a
 * stored record joined with numbers that are counted from cooking history, appliances, ratings and
 * comments on each read, so these are never saved. Both mutations check who is calling and whether
 * a profile exists, then share one path that validates, merges, stores and reads the profile back.
 */
import { COOKING_CATEGORY } from '../../src/base/catalogue/cookingCategory.ts';
import type { Cloud } from '../cloud.ts';
import { recipes } from '../content/recipes.ts';
import { appliancesOf, kindOf } from '../services/appliances.ts';
import { identityIdOf } from '../services/auth.ts';
import {
  authorOf,
  findByUsername,
  findDefaultImage,
  findProfile,
  listDefaultImages,
  type ProfileRecord,
  pictureOf,
  profilesOf,
} from '../services/profiles.ts';
import { historyOf } from '../services/userActivity.ts';
import { usersOf } from '../services/userRecords.ts';
import { commentsOf } from './commentRecords.ts';
import { ratingsOf, recipeOf } from './recipes.ts';
import { type SchemaPart, throwGraphqlError } from './schemaPart.ts';

/**
 * What a client may change. The owner is left out because saveProfile sets it from the account.
 */
type ProfileChange = Omit<ProfileRecord, 'user_id'>;

/** A user's account, as other users see it. */
export function userOf(cloud: Cloud, userId: string | null) {
  // Undefined for a missing or unknown id, so callers must expect no user.
  const user = userId ? usersOf(cloud).get(userId) : undefined;
  return user && { ...user, cognito_id: () => identityIdOf(cloud, user.user_id) };
}

/** A user's public profile. Null until they create one. */
export function profileOf(cloud: Cloud, userId: string | null) {
  // The mutations also use this null to find out whether an account has a profile yet.
  const profile = userId ? findProfile(cloud, userId) : undefined;
  if (!profile) return null;
  const { user_id } = profile;
  // Works for history, ratings and comments, which all name their user in user_id. Appliances use
  // owner instead and are filtered separately.
  const isTheirs = (record: { user_id: string }) => record.user_id === user_id;
  const cooks = historyOf(cloud).all().filter(isTheirs);
  // Takes several types, so that calculator and preset cooks can be added up in one number: 2 of
  // one and 3 of the other give 5.
  const countCooks = (...types: number[]) => cooks.filter(({ type }) => types.includes(type)).length;
  const kinds = appliancesOf(cloud)
    .all()
    .filter(({ owner }) => owner === user_id)
    .map(({ model_number }) => kindOf(model_number));
  // The order of the properties matters. The stored profile is spread after the counts and
  // is_activity_public, so a saved false replaces the default true. The recipes and pictures come
  // after it, so they are always worked out here.
  return {
    num_recipes_cooked: countCooks(COOKING_CATEGORY.GUIDED_COOKING),
    num_times_temps_cooked: countCooks(COOKING_CATEGORY.CALCULATOR, COOKING_CATEGORY.PRESET),
    num_manual_cooked: countCooks(COOKING_CATEGORY.MANUAL),
    is_smart_cooker_owner: kinds.includes('cooker'),
    is_smart_thermometer_owner: kinds.includes('hub'),
    recipes_rated: ratingsOf(cloud).all().filter(isTheirs).length,
    recipes_reviewed: commentsOf(cloud)
      .all()
      .filter((comment) => isTheirs(comment) && comment.comment_type_id === 'review').length,
    is_activity_public: true,
    ...profile,
    // A function, so that the search through all recipes runs only when a query asks for them.
    recipes: () =>
      recipes
        .filter(({ recipe_id }) => authorOf(cloud, recipe_id).user_id === user_id)
        .map(({ recipe_id }) => recipeOf(cloud, recipe_id)),
    profile_default_image: findDefaultImage(cloud, profile.profile_default_image_id),
    display_picture: pictureOf(cloud, profile),
  };
}

/**
 * Fields that are left out pass, because an update may contain only what changes. The first broken
 * rule throws, before anything is stored.
 */
function check(cloud: Cloud, { username, bio = '', picture, profile_default_image_id }: ProfileChange) {
  // Names have 3 to 22 characters: unaccented letters, digits, underscores, spaces, dots and
  // hyphens. "Jo" is too short, and "Ann B." is fine.
  if (username !== undefined && !/^[\w .-]{3,22}$/.test(username))
    throwGraphqlError('This is not a valid user name');
  // Exactly 500 characters are still allowed.
  if (bio.length > 500) throwGraphqlError('The bio is too long');
  // Only addresses that start with http: or https: pass, so a path on the phone is refused.
  if (picture !== undefined && !/^https?:/.test(picture))
    throwGraphqlError('A picture must have a public address');
  if (profile_default_image_id && !findDefaultImage(cloud, profile_default_image_id)) {
    throwGraphqlError('There is no such picture');
  }
}

function saveProfile(cloud: Cloud, userId: string, change: ProfileChange) {
  check(cloud, change);
  // The name is looked up only if it is part of the change. Finding the user's own profile is no
  // conflict, so they can send their present name again.
  const namesake = change.username && findByUsername(cloud, change.username);
  if (namesake && namesake.user_id !== userId) {
    throwGraphqlError(`Duplicate entry '${change.username}' for key 'username_UNIQUE'`);
  }
  // Later spreads win: a change with only a bio keeps the saved username. The user_id comes last,
  // so that nothing in the change can move a profile to another account. For a new profile there
  // is nothing to merge with.
  profilesOf(cloud).put(userId, { ...findProfile(cloud, userId), ...change, user_id: userId });
  // Read back, so that the answer has the counted fields and pictures too, not just the stored
  // ones.
  return profileOf(cloud, userId);
}

/**
 * The basic Recipe type is defined here. The schema parts for recipes and for the home feed extend
 * it, so they depend on this one.
 */
export const people: SchemaPart = {
  types: `
    type User {
      user_id: ID!
      email: String
      display_name: String
      first_name: String
      last_name: String
      picture: String
      cognito_id: String
    }
    type Profile {
      user_id: ID!
      username: String
      display_picture: String
      bio: String
      picture: String
      profile_default_image: ProfileDefaultImage
      profile_default_image_id: ID
      use_default_picture: Boolean
      is_activity_public: Boolean
      is_smart_cooker_owner: Boolean
      is_smart_thermometer_owner: Boolean
      num_recipes_cooked: Int
      num_times_temps_cooked: Int
      num_manual_cooked: Int
      recipes_rated: Int
      recipes_reviewed: Int
      recipes: [Recipe]
    }
    type ProfileDefaultImage { profile_default_image_id: ID! path: String! }
    type ProfileRecipe { profile_recipe_id: ID! profile: Profile }
    type Recipe {
      recipe_id: ID!
      name: String
      cover_photo: String
      total_time: Int
      appliance_id: ID
      device_used: String
      profiles: [ProfileRecipe]
    }
    input ProfileInput {
      username: String
      bio: String
      picture: String
      use_default_picture: Boolean
      profile_default_image_id: ID
      is_activity_public: Boolean
    }

    extend type Query {
      profiles: [Profile!]!
      profile(user_id: ID!): Profile
      profileDefaultImage(profile_default_image_id: String): ProfileDefaultImage
      profileDefaultImages: [ProfileDefaultImage!]!
    }
    extend type Mutation {
      userProfileAdd(profile: ProfileInput!): Profile
      userProfileUpdate(user_id: ID!, profile: ProfileInput!): Profile
    }`,
  fields: {
    // Lists only the caller's own profile. Without one, null becomes an empty array and flat()
    // leaves an empty list, as the schema allows no null in it.
    profiles: (_, { cloud, caller }) => [profileOf(cloud, caller.account.id) ?? []].flat(),
    profile: ({ user_id }, { cloud }) => profileOf(cloud, user_id),
    profileDefaultImage: ({ profile_default_image_id }, { cloud }) =>
      findDefaultImage(cloud, profile_default_image_id),
    profileDefaultImages: (_, { cloud }) => listDefaultImages(cloud),
    userProfileAdd({ profile }, { cloud, caller }) {
      // Creating and updating exclude each other: this one needs an account without a profile, the
      // other an account with one.
      if (profileOf(cloud, caller.account.id)) throwGraphqlError('This account already has a profile');
      return saveProfile(cloud, caller.account.id, profile);
    },
    userProfileUpdate({ user_id, profile }, { cloud, caller }) {
      // The owner is checked first, so callers don't learn here whether another account has a
      // profile.
      if (user_id !== caller.account.id) throwGraphqlError("This is somebody else's profile");
      if (!profileOf(cloud, user_id)) throwGraphqlError('This account has no profile yet');
      return saveProfile(cloud, user_id, profile);
    },
  },
};

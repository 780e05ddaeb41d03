import type { Cloud } from '../cloud.ts';
import { commenters } from '../content/comments.ts';
import { identityIdOf } from '../services/auth.ts';
import { usersOf } from '../services/userRecords.ts';
import { type Domain, pageOf, refuse } from './domain.ts';

interface ProfileRecord {
  user_id: string;
  username?: string;
  bio?: string;
  picture?: string;
  use_default_picture?: boolean;
  profile_default_image_id?: string;
  is_activity_public?: boolean;
}

/** Those who write the recipes, and those who say what they think of them. */
const others: Record<string, ProfileRecord | undefined> = {
  ...Object.fromEntries(
    Object.values(commenters).map(({ image, ...profile }) => [
      profile.user_id,
      { ...profile, use_default_picture: true, profile_default_image_id: image },
    ]),
  ),
  'torvel-kitchen': {
    user_id: 'torvel-kitchen',
    username: 'Torvel Kitchen',
    bio: 'We burn things so that you need not.',
    use_default_picture: true,
    profile_default_image_id: 'lemon',
  },
};

export const profilesOf = (cloud: Cloud) => cloud.store.records<ProfileRecord>('profiles');

const defaultImages = ['tomato', 'lemon', 'egg', 'avocado', 'carrot', 'onion'];

const imageOf = (cloud: Cloud, name: string) => ({
  profile_default_image_id: name,
  path: `${cloud.url}/media/avatars/${name}.png`,
});

/** A person's account, as the others see it. */
export function userOf(cloud: Cloud, userId: string | null) {
  const user = userId ? usersOf(cloud).get(userId) : undefined;
  return user && { ...user, cognito_id: () => identityIdOf(cloud, user.user_id) };
}

/** A person's social profile; nothing before they made one. */
export function profileOf(cloud: Cloud, userId: string | null) {
  const profile = userId ? (profilesOf(cloud).get(userId) ?? others[userId]) : undefined;
  if (!profile) return null;
  const image = profile.profile_default_image_id ? imageOf(cloud, profile.profile_default_image_id) : null;
  return {
    num_recipes_cooked: 0,
    num_times_temps_cooked: 0,
    num_manual_cooked: 0,
    recipes_rated: 0,
    recipes_reviewed: 0,
    recipes: [],
    is_activity_public: true,
    ...profile,
    profile_default_image: image,
    display_picture: profile.use_default_picture ? image?.path : profile.picture,
  };
}

/** What a person did in public. */
interface SocialActivity {
  social_activity_id: string;
  user_id: string;
  activity_type: 'COMMENT' | 'RATING' | 'REACTION';
  created_at: string;
  activity: { __typename: 'Comment' | 'Rating' | 'CommentReaction'; [field: string]: unknown };
}

const activitiesOf = (cloud: Cloud) => cloud.store.records<SocialActivity>('social activities');

function saveProfile(cloud: Cloud, userId: string, change: Partial<ProfileRecord>) {
  const { username } = change;
  const isTaken = profilesOf(cloud)
    .all()
    .some((other) => username && other.user_id !== userId && other.username === username);
  if (isTaken) refuse("Duplicate entry for key 'username_UNIQUE'");
  profilesOf(cloud).put(userId, { ...profilesOf(cloud).get(userId), ...change, user_id: userId });
  return profileOf(cloud, userId);
}

export const people: Domain = {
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

    enum SocialActivityType { COMMENT RATING REACTION }
    type Rating { rating: Float recipe: Recipe }
    union Activity = Comment | CommentReaction | Rating
    type SocialActivity {
      social_activity_id: ID!
      activity_type: SocialActivityType!
      created_at: String!
      activity: Activity
    }
    type SocialActivities { after: String has_more: Boolean! total: Int! social_activities: [SocialActivity!]! }

    extend type Query {
      profiles: [Profile!]!
      profile(user_id: ID!): Profile
      profileDefaultImage(profile_default_image_id: String): ProfileDefaultImage
      profileDefaultImages: [ProfileDefaultImage!]!
      socialActivities(
        user_id: ID!
        activity_type: [SocialActivityType]
        limit: Int
        after: String
      ): SocialActivities
    }
    extend type Mutation {
      userProfileAdd(profile: ProfileInput!): Profile
      userProfileUpdate(user_id: ID!, profile: ProfileInput!): Profile
    }`,
  fields: {
    profiles: (_, { cloud, caller }) => [profileOf(cloud, caller.account.id) ?? []].flat(),
    profile: ({ user_id }, { cloud }) => profileOf(cloud, user_id),
    profileDefaultImage({ profile_default_image_id: id }, { cloud }) {
      const name = id === 'random' ? defaultImages[cloud.now() % defaultImages.length] : id;
      return name && defaultImages.includes(name) ? imageOf(cloud, name) : null;
    },
    profileDefaultImages: (_, { cloud }) => defaultImages.map((name) => imageOf(cloud, name)),
    socialActivities({ user_id, activity_type: types, ...page }, { cloud, caller }) {
      const isShown = user_id === caller.account.id || profileOf(cloud, user_id)?.is_activity_public;
      const activities = activitiesOf(cloud)
        .all()
        .filter((activity) => isShown && activity.user_id === user_id)
        .filter(({ activity_type }) => !types?.length || types.includes(activity_type));
      const { items, ...rest } = pageOf(activities.toReversed(), page);
      return { ...rest, social_activities: items };
    },
    userProfileAdd({ profile }, { cloud, caller }) {
      if (profileOf(cloud, caller.account.id)) refuse('This account already has a profile');
      return saveProfile(cloud, caller.account.id, profile);
    },
    userProfileUpdate({ user_id, profile }, { cloud, caller }) {
      if (user_id !== caller.account.id) refuse("This is somebody else's profile");
      return saveProfile(cloud, user_id, profile);
    },
  },
};

import type { Cloud } from '../cloud.ts';
import { commenters } from '../content/comments.ts';

export interface ProfileRecord {
  user_id: string;
  username?: string;
  bio?: string;
  picture?: string;
  use_default_picture?: boolean;
  profile_default_image_id?: string;
  is_activity_public?: boolean;
  /** Recipes by this user. */
  recipe_ids?: string[];
  /** Only for simulated users. For real ones, the service counts their cooks. */
  num_recipes_cooked?: number;
  is_smart_cooker_owner?: boolean;
  is_smart_thermometer_owner?: boolean;
}

/** Author of all recipes without another author. */
const KITCHEN = {
  user_id: 'torvel-kitchen',
  username: 'Torvel Kitchen',
  bio: 'We burn things so you don’t have to.',
  use_default_picture: true,
  profile_default_image_id: 'lemon',
  num_recipes_cooked: 212,
};

/** Profiles of simulated users. One of them is a friend with a phone of her own, who can change her profile. */
const others: ProfileRecord[] = [
  KITCHEN,
  ...Object.values(commenters).map(({ image, ...profile }) => ({
    ...profile,
    use_default_picture: true,
    profile_default_image_id: image,
  })),
];

export const profilesOf = (cloud: Cloud) => cloud.store.records<ProfileRecord>('profiles');

function listProfiles(cloud: Cloud) {
  const changed = profilesOf(cloud);
  return [...changed.all(), ...others.filter(({ user_id }) => !changed.get(user_id))];
}

export const findProfile = (cloud: Cloud, userId: string) =>
  listProfiles(cloud).find(({ user_id }) => user_id === userId);

/** Finds a profile by its user name. Capitals make no difference. */
export const findByUsername = (cloud: Cloud, username: string) =>
  listProfiles(cloud).find((profile) => profile.username?.toLowerCase() === username.toLowerCase());

export const authorOf = (cloud: Cloud, recipeId: string) =>
  listProfiles(cloud).find(({ recipe_ids }) => recipe_ids?.includes(recipeId)) ?? KITCHEN;

const defaultImages = ['tomato', 'lemon', 'egg', 'avocado', 'carrot', 'onion'];

const imageOf = (cloud: Cloud, name: string) => ({
  profile_default_image_id: name,
  path: `${cloud.url}/media/avatars/${name}.png`,
});

export const listDefaultImages = (cloud: Cloud) => defaultImages.map((name) => imageOf(cloud, name));

/** Finds a default picture. The id "random" returns any of them. */
export function findDefaultImage(cloud: Cloud, id: string | undefined) {
  const name = id === 'random' ? defaultImages[cloud.now() % defaultImages.length] : id;
  return name && defaultImages.includes(name) ? imageOf(cloud, name) : null;
}

export function pictureOf(cloud: Cloud, profile: ProfileRecord): string | undefined {
  const image = findDefaultImage(cloud, profile.profile_default_image_id);
  return profile.use_default_picture ? image?.path : profile.picture;
}

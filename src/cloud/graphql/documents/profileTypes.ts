/*
 * Describes the records that profile requests send and receive; it has types and no code that
 * runs. The profile types build on each other: a basic profile for names and pictures, a public
 * one with details and recipes, and the signed-in user's own. Social activities wrap one of
 * several kinds of records, told apart by `__typename`.
 */
import type { SocialActivityType } from '@/cloud/graphql/enums';

export interface MediaSource {
  uri: string;
}

export interface BasicProfile {
  user_id: string;
  username: string | null;
  display_picture: string | null;
  pictureSource: MediaSource;
}

export interface ProfileRecipe {
  profile_recipe_id: string;
  profile: BasicProfile | null;
}

export interface ProfileRecipeCard {
  recipe_id: string;
  name: string | null;
  cover_photo: string | null;
  total_time: number | null;
  appliance_id: string | null;
  device_used: string | null;
  profiles: ProfileRecipe[] | null;
}

export interface ProfileDefaultImage {
  profile_default_image_id: string;
  path: string;
}

/** Profile of any user, requested by user id. */
export interface UserProfile extends BasicProfile {
  bio: string | null;
  picture: string | null;
  profile_default_image_id: string | null;
  use_default_picture: boolean | null;
  is_activity_public: boolean | null;
  is_smart_cooker_owner: boolean | null;
  is_smart_thermometer_owner: boolean | null;
  num_recipes_cooked: number | null;
  num_times_temps_cooked: number | null;
  num_manual_cooked: number | null;
  recipes_rated: number | null;
  recipes_reviewed: number | null;
  recipes: ProfileRecipeCard[] | null;
}

/** Profile of the signed-in user. */
export interface Profile extends UserProfile {
  /**
   * The other profile types have at most the id of the default picture. Reading its `path` from
   * them takes a separate request.
   */
  profile_default_image: ProfileDefaultImage | null;
}

/**
 * `ProfileInput` can change the picture, but this answer has no picture fields. Code that shows
 * the new picture has to get it in another way, such as by loading the profile again.
 */
export interface ProfileMutationResponse {
  user_id: string;
  username: string | null;
  bio: string | null;
  is_activity_public: boolean | null;
}

/** Changes of a profile. Other fields stay. */
export interface ProfileInput {
  username?: string;
  bio?: string;
  /** Public address of an uploaded photo. */
  picture?: string;
  use_default_picture?: boolean;
  profile_default_image_id?: string;
  is_activity_public?: boolean;
}

interface ActivityRecipe {
  recipe_id: string;
  name: string | null;
  cover_photo: string | null;
}

interface ActivityComment {
  comment_id: string;
  message: string | null;
  parent_id: string | null;
  recipe: ActivityRecipe | null;
}

export interface SocialActivity {
  social_activity_id: string;
  activity_type: SocialActivityType;
  created_at: string;
  /**
   * Check for null and then `__typename` before reading further. A rating and a comment hold their
   * recipe directly, while a reaction reaches it through `comment.recipe`.
   */
  activity:
    | { __typename: 'Rating'; rating: number | null; recipe: ActivityRecipe | null }
    | ({ __typename: 'Comment' } & ActivityComment)
    | {
        __typename: 'CommentReaction';
        comment_reaction_id: string;
        type: string | null;
        /**
         * The comment that got the reaction. Unlike a comment activity, it also has `status` and
         * `deleted_at`.
         */
        comment: (ActivityComment & { status: string | null; deleted_at: string | null }) | null;
      }
    | null;
}

import type { TypedDocumentNode } from '@apollo/client';
import { fragment, mutation, query } from './define';
import type { BasicProfile, Profile, ProfileInput, ProfileMutationResponse } from './profileTypes';

export const BasicProfileFragmentDoc = fragment('BasicProfile', 'Profile', [
  'user_id',
  'username',
  'display_picture',
  { 'pictureSource @client': ['uri'] },
]);

export const ProfileRecipeFragmentDoc = fragment('ProfileRecipe', 'ProfileRecipe', [
  'profile_recipe_id',
  { profile: ['...BasicProfile'] },
]);

export const ProfileRecipeCardFragmentDoc = fragment('ProfileRecipeCard', 'Recipe', [
  'recipe_id',
  'name',
  'cover_photo',
  'total_time',
  'appliance_id',
  'device_used',
  { profiles: ['...ProfileRecipe'] },
]);

export const ProfileFragmentDoc = fragment('Profile', 'Profile', [
  '...BasicProfile',
  'bio',
  'picture',
  { profile_default_image: ['profile_default_image_id', 'path'] },
  'profile_default_image_id',
  'use_default_picture',
  'is_activity_public',
  'is_smart_cooker_owner',
  'is_smart_thermometer_owner',
  'num_recipes_cooked',
  'num_times_temps_cooked',
  'num_manual_cooked',
  'recipes_rated',
  'recipes_reviewed',
  { recipes: ['...ProfileRecipeCard'] },
]);

export const ProfileMutationResponseFragmentDoc = fragment('ProfileMutationResponse', 'Profile', [
  'user_id',
  'username',
  'bio',
  'is_activity_public',
]);

/** The signed-in person's own profile is the first; without one the list is empty. */
export const GetBasicProfilesDocument: TypedDocumentNode<
  { profiles: BasicProfile[] | null },
  Record<string, never>
> = query('GetBasicProfiles', { field: 'profiles', select: ['...BasicProfile'] });

export const GetProfilesDocument: TypedDocumentNode<
  { profiles: Profile[] | null },
  Record<string, never>
> = query('GetProfiles', { field: 'profiles', select: ['...Profile'] });

export const AddUserProfileDocument: TypedDocumentNode<
  { userProfileAdd: ProfileMutationResponse | null },
  { profile: ProfileInput }
> = mutation('AddUserProfile', {
  variables: { profile: 'ProfileInput!' },
  field: 'userProfileAdd',
  select: ['...ProfileMutationResponse'],
});

export const UpdateUserProfileDocument: TypedDocumentNode<
  { userProfileUpdate: ProfileMutationResponse | null },
  { user_id: string; profile: ProfileInput }
> = mutation('UpdateUserProfile', {
  variables: { user_id: 'ID!', profile: 'ProfileInput!' },
  field: 'userProfileUpdate',
  select: ['...ProfileMutationResponse'],
});

export const GetBasketCartLinkDocument: TypedDocumentNode<
  { basketCartLink: { link: string | null } | null },
  { basket_id: string }
> = query('GetBasketCartLink', {
  variables: { basket_id: 'ID!' },
  field: 'basketCartLink',
  select: ['link'],
});

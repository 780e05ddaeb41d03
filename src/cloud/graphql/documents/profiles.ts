/*
 * Defines the fragments, queries and mutations for user profiles, their default pictures and their
 * social activities, with hooks for most of the operations. The basic profile fragment is the
 * smallest part: it is spread in the recipe profiles, which recipe cards contain, and in the full
 * profile. A full profile comes in two forms built by one function, with or without the fields
 * reserved for its owner. Both mutations that save a profile share one short answer.
 */
import type { TypedDocumentNode } from '@apollo/client';
import type { SocialActivityType } from '@/cloud/graphql/enums';
import { createLazyQueryHook, createMutationHook, createQueryHook } from '@/cloud/graphql/hooks';
import type { Page } from './cookingHistoryTypes';
import { fragment, mutation, query } from './define';
import type {
  BasicProfile,
  Profile,
  ProfileDefaultImage,
  ProfileInput,
  ProfileMutationResponse,
  ProfileRecipe,
  SocialActivity,
  UserProfile,
} from './profileTypes';
import type { Selection } from './selections';

/**
 * `activity` can be null, and null has no `__typename` to select by, so it is removed first.
 */
type Activity = NonNullable<SocialActivity['activity']>;
type ActivityOf<Name extends Activity['__typename']> = Extract<Activity, { __typename: Name }>;

/**
 * These entries merge with those that other files add to the same interface. A fragment name must
 * therefore be unique among them: the compiler refuses a second entry of the same name with a
 * different type.
 */
declare module './selections' {
  interface Fragments {
    ProfileDefaultImage: ProfileDefaultImage;
    BasicProfile: BasicProfile;
    ProfileRecipe: ProfileRecipe;
    /**
     * Taken from the `recipes` field of `Profile`, so the fragment follows if that list gets
     * another type of item.
     */
    ProfileRecipeCard: NonNullable<Profile['recipes']>[number];
    Profile: Profile;
    ProfileMutationResponse: ProfileMutationResponse;
    ActivityUserRating: ActivityOf<'Rating'>;
    ActivityComment: ActivityOf<'Comment'>;
    ActivityCommentReaction: ActivityOf<'CommentReaction'>;
    SocialActivity: SocialActivity;
  }
}

export const ProfileDefaultImageFragmentDoc = fragment('ProfileDefaultImage', 'ProfileDefaultImage', [
  'profile_default_image_id',
  'path',
]);

export const BasicProfileFragmentDoc = fragment('BasicProfile', 'Profile', [
  'user_id',
  'username',
  'display_picture',
  { 'pictureSource @client': ['uri'] },
]);

/**
 * Links a recipe to a person. The profile inside can be null, so a view can't count on a name for
 * each link.
 */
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

/** Returns the fields of a profile. `ownFields` are only available to the profile's owner. */
const profileFields = <const Own extends readonly Selection[]>(...ownFields: Own) =>
  [
    '...BasicProfile',
    'bio',
    'picture',
    ...ownFields,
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
  ] as const;

/**
 * Asks for the nested default picture as well, which makes this fragment fit for the signed-in
 * user's own profile and not for others. The id, name and picture fields come in through the
 * `...BasicProfile` spread.
 */
export const ProfileFragmentDoc = fragment(
  'Profile',
  'Profile',
  profileFields({ profile_default_image: ['profile_default_image_id', 'path'] }),
);

export const ProfileMutationResponseFragmentDoc = fragment('ProfileMutationResponse', 'Profile', [
  'user_id',
  'username',
  'bio',
  'is_activity_public',
]);

/**
 * Shared by the fragments for ratings, comments and reactions, so a field added here is requested
 * by all three and belongs in `ActivityRecipe` too. `as const` keeps the field names as literal
 * types, which the check for missing fields reads.
 */
const recipeOfActivity = { recipe: ['recipe_id', 'name', 'cover_photo'] } as const;

export const ActivityUserRatingFragmentDoc = fragment('ActivityUserRating', 'Rating', [
  'rating',
  recipeOfActivity,
]);

export const ActivityCommentFragmentDoc = fragment('ActivityComment', 'Comment', [
  'comment_id',
  'message',
  'parent_id',
  recipeOfActivity,
]);

export const ActivityCommentReactionFragmentDoc = fragment('ActivityCommentReaction', 'CommentReaction', [
  'comment_reaction_id',
  'type',
  { comment: ['comment_id', 'message', 'parent_id', recipeOfActivity, 'status', 'deleted_at'] },
]);

/**
 * The server fills in the spread that matches the activity's type: a rating comes back with
 * `rating` and `recipe` and without comment fields. A new kind of activity needs a member in the
 * union of `SocialActivity`, its own fragment and a spread here, or its fields aren't requested.
 */
export const SocialActivityFragmentDoc = fragment('SocialActivity', 'SocialActivity', [
  'social_activity_id',
  'activity_type',
  'created_at',
  { activity: ['...ActivityUserRating', '...ActivityComment', '...ActivityCommentReaction'] },
]);

/** The first item is the signed-in user's own profile. The list is empty if there is none. */
export const GetBasicProfilesDocument: TypedDocumentNode<
  { profiles: BasicProfile[] | null },
  Record<string, never>
> = query('GetBasicProfiles', { field: 'profiles', select: ['...BasicProfile'] });

/**
 * Uses the same root field as `GetBasicProfiles` but loads the details and recipes too, so it is
 * the heavier choice where a name and picture are enough. `Record<string, never>` makes the
 * compiler refuse variables.
 */
export const GetProfilesDocument: TypedDocumentNode<
  { profiles: Profile[] | null },
  Record<string, never>
> = query('GetProfiles', { field: 'profiles', select: ['...Profile'] });

/**
 * Looks up one user by id, whereas `GetBasicProfiles` takes no id and starts from the signed-in
 * user.
 */
export const GetBasicProfileDocument: TypedDocumentNode<
  { profile: BasicProfile | null },
  { user_id: string }
> = query('GetBasicProfile', {
  variables: { user_id: 'ID!' },
  field: 'profile',
  select: ['...BasicProfile'],
});
export const useGetBasicProfileQuery = createQueryHook(GetBasicProfileDocument);
export const useGetBasicProfileLazyQuery = createLazyQueryHook(GetBasicProfileDocument);

/**
 * Calls `profileFields` without arguments because the id can belong to anyone. This leaves out
 * `profile_default_image`, and the result type `UserProfile` lacks it as well. Spreading
 * `...Profile` instead would request the owner's fields for other users.
 */
export const GetProfileDocument: TypedDocumentNode<{ profile: UserProfile | null }, { user_id: string }> =
  query('GetProfile', { variables: { user_id: 'ID!' }, field: 'profile', select: profileFields() });
export const useGetProfileQuery = createQueryHook(GetProfileDocument);
export const useGetProfileLazyQuery = createLazyQueryHook(GetProfileDocument);

/**
 * Takes no user id, unlike the update. The id is part of the answer.
 */
export const AddUserProfileDocument: TypedDocumentNode<
  { userProfileAdd: ProfileMutationResponse | null },
  { profile: ProfileInput }
> = mutation('AddUserProfile', {
  variables: { profile: 'ProfileInput!' },
  field: 'userProfileAdd',
  select: ['...ProfileMutationResponse'],
});
export const useAddUserProfileMutation = createMutationHook(AddUserProfileDocument);

/**
 * Needs the id beside the changes. To change just the bio, send `{ user_id, profile: { bio } }`
 * and leave the other fields undefined.
 */
export const UpdateUserProfileDocument: TypedDocumentNode<
  { userProfileUpdate: ProfileMutationResponse | null },
  { user_id: string; profile: ProfileInput }
> = mutation('UpdateUserProfile', {
  variables: { user_id: 'ID!', profile: 'ProfileInput!' },
  field: 'userProfileUpdate',
  select: ['...ProfileMutationResponse'],
});
export const useUpdateUserProfileMutation = createMutationHook(UpdateUserProfileDocument);

/** Loads a default picture for profiles. The id "random" returns any of them. */
export const GetProfileDefaultImageDocument: TypedDocumentNode<
  { profileDefaultImage: ProfileDefaultImage | null },
  { profile_default_image_id?: string }
> = query('GetProfileDefaultImage', {
  variables: { profile_default_image_id: 'String' },
  field: 'profileDefaultImage',
  select: ['...ProfileDefaultImage'],
});
export const useGetProfileDefaultImageQuery = createQueryHook(GetProfileDefaultImageDocument);
export const useGetProfileDefaultImageLazyQuery = createLazyQueryHook(GetProfileDefaultImageDocument);

/**
 * Returns a plain list without cursor or total, so there are no further pages to ask for.
 */
export const GetProfileDefaultImagesDocument: TypedDocumentNode<
  { profileDefaultImages: ProfileDefaultImage[] | null },
  Record<string, never>
> = query('GetProfileDefaultImages', { field: 'profileDefaultImages', select: ['...ProfileDefaultImage'] });
export const useGetProfileDefaultImagesQuery = createQueryHook(GetProfileDefaultImagesDocument);
export const useGetProfileDefaultImagesLazyQuery = createLazyQueryHook(GetProfileDefaultImagesDocument);

/**
 * Loads activities page by page. With a `limit` of 20 and `has_more` true in the answer, the next
 * call passes the same `user_id` and filter with the answer's `after`. The items are one level
 * down, in `socialActivities.social_activities`.
 */
export const GetSocialActivitiesDocument: TypedDocumentNode<
  { socialActivities: Page<{ total: number; social_activities: SocialActivity[] }> | null },
  { user_id: string; activity_type?: SocialActivityType[] | null; limit?: number; after?: string | null }
> = query('GetSocialActivities', {
  variables: { user_id: 'ID!', activity_type: '[SocialActivityType]', limit: 'Int', after: 'String' },
  field: 'socialActivities',
  select: ['after', 'has_more', 'total', { social_activities: ['...SocialActivity'] }],
});
export const useGetSocialActivitiesQuery = createQueryHook(GetSocialActivitiesDocument);
export const useGetSocialActivitiesLazyQuery = createLazyQueryHook(GetSocialActivitiesDocument);

import { gql, type TypedDocumentNode } from '@apollo/client';
import type { Page } from '@/cloud/graphql/documents/cookingHistoryTypes';
import type {
  BasicProfile,
  ProfileDefaultImage,
  ProfileInput,
  ProfileMutationResponse,
  SocialActivity,
  UserProfile,
} from '@/cloud/graphql/documents/profileTypes';
import type { SocialActivityType } from '@/cloud/graphql/enums';
import { lazyQueryHook, mutationHook, queryHook } from '@/cloud/graphql/hooks';
import {
  BasicProfileFragmentDoc,
  ProfileDefaultImageFragmentDoc,
  ProfileFragmentDoc,
  ProfileMutationResponseFragmentDoc,
  SocialActivityFragmentDoc,
} from './fragments';

/** The id "random" gets any one of the default pictures. */
export const GetProfileDefaultImageDocument: TypedDocumentNode<
  { profileDefaultImage: ProfileDefaultImage | null },
  { profile_default_image_id?: string }
> = gql`
  query GetProfileDefaultImage($profile_default_image_id: String) {
    profileDefaultImage(profile_default_image_id: $profile_default_image_id) {
      ...ProfileDefaultImage
    }
  }
  ${ProfileDefaultImageFragmentDoc}
`;
export const useGetProfileDefaultImageQuery = queryHook(GetProfileDefaultImageDocument);
export const useGetProfileDefaultImageLazyQuery = lazyQueryHook(GetProfileDefaultImageDocument);

export const GetProfileDefaultImagesDocument: TypedDocumentNode<
  { profileDefaultImages: ProfileDefaultImage[] | null },
  Record<string, never>
> = gql`
  query GetProfileDefaultImages {
    profileDefaultImages {
      ...ProfileDefaultImage
    }
  }
  ${ProfileDefaultImageFragmentDoc}
`;
export const useGetProfileDefaultImagesQuery = queryHook(GetProfileDefaultImagesDocument);
export const useGetProfileDefaultImagesLazyQuery = lazyQueryHook(GetProfileDefaultImagesDocument);

export const GetSocialActivitiesDocument: TypedDocumentNode<
  { socialActivities: Page<{ total: number; social_activities: SocialActivity[] }> | null },
  { user_id: string; activity_type?: SocialActivityType[] | null; limit?: number; after?: string | null }
> = gql`
  query GetSocialActivities(
    $user_id: ID!
    $activity_type: [SocialActivityType]
    $limit: Int
    $after: String
  ) {
    socialActivities(
      user_id: $user_id
      activity_type: $activity_type
      limit: $limit
      after: $after
    ) {
      after
      has_more
      total
      social_activities {
        ...SocialActivity
      }
    }
  }
  ${SocialActivityFragmentDoc}
`;
export const useGetSocialActivitiesQuery = queryHook(GetSocialActivitiesDocument);
export const useGetSocialActivitiesLazyQuery = lazyQueryHook(GetSocialActivitiesDocument);

export const GetProfileDocument: TypedDocumentNode<{ profile: UserProfile | null }, { user_id: string }> =
  gql`
  query GetProfile($user_id: ID!) {
    profile(user_id: $user_id) {
      ...Profile
    }
  }
  ${ProfileFragmentDoc}
`;
export const useGetProfileQuery = queryHook(GetProfileDocument);
export const useGetProfileLazyQuery = lazyQueryHook(GetProfileDocument);

export const GetBasicProfileDocument: TypedDocumentNode<
  { profile: BasicProfile | null },
  { user_id: string }
> = gql`
  query GetBasicProfile($user_id: ID!) {
    profile(user_id: $user_id) {
      ...BasicProfile
    }
  }
  ${BasicProfileFragmentDoc}
`;
export const useGetBasicProfileQuery = queryHook(GetBasicProfileDocument);
export const useGetBasicProfileLazyQuery = lazyQueryHook(GetBasicProfileDocument);

export const AddUserProfileDocument: TypedDocumentNode<
  { userProfileAdd: ProfileMutationResponse | null },
  { profile: ProfileInput }
> = gql`
  mutation AddUserProfile($profile: ProfileInput!) {
    userProfileAdd(profile: $profile) {
      ...ProfileMutationResponse
    }
  }
  ${ProfileMutationResponseFragmentDoc}
`;
export const useAddUserProfileMutation = mutationHook(AddUserProfileDocument);

export const UpdateUserProfileDocument: TypedDocumentNode<
  { userProfileUpdate: ProfileMutationResponse | null },
  { user_id: string; profile: ProfileInput }
> = gql`
  mutation UpdateUserProfile($user_id: ID!, $profile: ProfileInput!) {
    userProfileUpdate(user_id: $user_id, profile: $profile) {
      ...ProfileMutationResponse
    }
  }
  ${ProfileMutationResponseFragmentDoc}
`;
export const useUpdateUserProfileMutation = mutationHook(UpdateUserProfileDocument);

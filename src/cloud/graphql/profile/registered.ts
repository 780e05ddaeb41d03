import { graphql } from '@/cloud/graphql/documents/graphql';

export const getBasicProfileQuery = graphql(`
  query GetBasicProfiles {
    profiles {
      ...BasicProfile
    }
  }
`);

export const getProfilesQuery = graphql(`
  query GetProfiles {
    profiles {
      ...Profile
    }
  }
`);

export const addUserProfileMutation = graphql(`
  mutation AddUserProfile($profile: ProfileInput!) {
    userProfileAdd(profile: $profile) {
      ...ProfileMutationResponse
    }
  }
`);

export const updateUserProfileMutation = graphql(`
  mutation UpdateUserProfile($user_id: ID!, $profile: ProfileInput!) {
    userProfileUpdate(user_id: $user_id, profile: $profile) {
      ...ProfileMutationResponse
    }
  }
`);

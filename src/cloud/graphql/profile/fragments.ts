import { gql } from '@apollo/client';

export const ProfileDefaultImageFragmentDoc = gql`
  fragment ProfileDefaultImage on ProfileDefaultImage {
    profile_default_image_id
    path
  }
`;

export const BasicProfileFragmentDoc = gql`
  fragment BasicProfile on Profile {
    user_id
    username
    display_picture
    pictureSource @client {
      uri
    }
  }
`;

export const ProfileRecipeFragmentDoc = gql`
  fragment ProfileRecipe on ProfileRecipe {
    profile_recipe_id
    profile {
      ...BasicProfile
    }
  }
  ${BasicProfileFragmentDoc}
`;

export const ProfileRecipeCardFragmentDoc = gql`
  fragment ProfileRecipeCard on Recipe {
    recipe_id
    name
    cover_photo
    total_time
    appliance_id
    device_used
    profiles {
      ...ProfileRecipe
    }
  }
  ${ProfileRecipeFragmentDoc}
`;

export const ProfileFragmentDoc = gql`
  fragment Profile on Profile {
    ...BasicProfile
    bio
    picture
    profile_default_image_id
    use_default_picture
    is_activity_public
    is_smart_cooker_owner
    is_smart_thermometer_owner
    num_recipes_cooked
    num_times_temps_cooked
    num_manual_cooked
    recipes_rated
    recipes_reviewed
    recipes {
      ...ProfileRecipeCard
    }
  }
  ${BasicProfileFragmentDoc}
  ${ProfileRecipeCardFragmentDoc}
`;

export const ProfileMutationResponseFragmentDoc = gql`
  fragment ProfileMutationResponse on Profile {
    user_id
    username
    bio
    is_activity_public
  }
`;

export const ActivityUserRatingFragmentDoc = gql`
  fragment ActivityUserRating on Rating {
    rating
    recipe {
      recipe_id
      name
      cover_photo
    }
  }
`;

export const ActivityCommentFragmentDoc = gql`
  fragment ActivityComment on Comment {
    comment_id
    message
    parent_id
    recipe {
      recipe_id
      name
      cover_photo
    }
  }
`;

export const ActivityCommentReactionFragmentDoc = gql`
  fragment ActivityCommentReaction on CommentReaction {
    comment_reaction_id
    type
    comment {
      comment_id
      message
      parent_id
      recipe {
        recipe_id
        name
        cover_photo
      }
      status
      deleted_at
    }
  }
`;

export const SocialActivityFragmentDoc = gql`
  fragment SocialActivity on SocialActivity {
    social_activity_id
    activity_type
    created_at
    activity {
      ...ActivityUserRating
      ...ActivityComment
      ...ActivityCommentReaction
    }
  }
  ${ActivityUserRatingFragmentDoc}
  ${ActivityCommentFragmentDoc}
  ${ActivityCommentReactionFragmentDoc}
`;

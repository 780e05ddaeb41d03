import { resizedImageUrl } from '@/cloud/graphql/media/images';
import type { ProfilePictureSource } from '@/ui/design/legacy/avatar/profilePictureSource';

/**
 * Loads the avatar pictures from the cloud. The first request also loads the GraphQL client, so that it isn't part of
 * the app's initial bundle.
 */
export const profilePictureSource: ProfilePictureSource = {
  async getRandom() {
    const [{ graphqlClient }, { GetProfileDefaultImageDocument }] = await Promise.all([
      import('@/cloud/graphql/client'),
      import('@/cloud/graphql/documents/profiles'),
    ]);
    const { data } = await graphqlClient.query({
      query: GetProfileDefaultImageDocument,
      variables: { profile_default_image_id: 'random' },
    });
    const found = data?.profileDefaultImage;
    return found?.path ? { id: found.profile_default_image_id, path: found.path } : undefined;
  },
  resize: (imageUrl) => resizedImageUrl({ imageUrl }),
};

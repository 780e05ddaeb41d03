import { resizedImageUrl } from '@/cloud/graphql/media/images';
import type { ProfilePictures } from '@/ui/design/legacy/avatar/profilePictures';

/** Gets the avatars' pictures from the maker's cloud, whose client loads with the first question. */
export const profilePictures: ProfilePictures = {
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

import { ApolloLink } from '@apollo/client';
import { Observable } from 'rxjs';
import { graphqlClient } from '@/cloud/graphql/client';
import type { ProfileInput } from '@/cloud/graphql/documents/profileTypes';
import { provideProfilePictures } from '@/ui/design/legacy/avatar/profilePictures';

const draw = (color: string) => {
  const circle = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"><path fill="${color}" d="M0 0h1v1H0"/></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(circle)}`;
};

export const defaultImages = [
  ...['tomato', 'gold', 'orchid', 'teal', 'plum', 'salmon', 'peru', 'navy', 'olive', 'pink', 'tan', 'gray'],
].map((id) => ({ __typename: 'ProfileDefaultImage', profile_default_image_id: id, path: draw(id) }));

const numbers = [
  'num_recipes_cooked',
  'num_times_temps_cooked',
  'num_manual_cooked',
  'recipes_rated',
  'recipes_reviewed',
];
const blank = {
  __typename: 'Profile',
  user_id: 'U1',
  username: null,
  bio: null,
  picture: null,
  profile_default_image: null,
  profile_default_image_id: null,
  use_default_picture: null,
  is_activity_public: true,
  is_smart_cooker_owner: null,
  is_smart_thermometer_owner: null,
  recipes: [],
  ...Object.fromEntries(numbers.map((name) => [name, 0])),
};

/** A profile service in memory, with the person's profile if there is one. */
export function startProfileService(stored?: ProfileInput) {
  let profile = stored;
  const saved: ProfileInput[] = [];
  const refusals: string[] = [];
  const findImage = (id?: string) => defaultImages.find((image) => image.profile_default_image_id === id);
  const read = () => {
    const image = findImage(profile?.profile_default_image_id);
    const display_picture = profile?.use_default_picture ? image?.path : profile?.picture;
    return { ...blank, ...profile, display_picture: display_picture ?? null };
  };

  const answers: Record<string, (variables: Record<string, unknown>) => object> = {
    GetProfiles: () => ({ profiles: profile ? [read()] : [] }),
    GetBasicProfiles: () => ({ profiles: profile ? [read()] : [] }),
    GetProfileDefaultImages: () => ({ profileDefaultImages: defaultImages }),
    GetProfileDefaultImage: ({ profile_default_image_id: id }) => ({
      profileDefaultImage: findImage(id as string) ?? null,
    }),
    AddUserProfile: (variables) => ({ userProfileAdd: save(variables.profile as ProfileInput) }),
    UpdateUserProfile: (variables) => ({ userProfileUpdate: save(variables.profile as ProfileInput) }),
  };
  function save(change: ProfileInput) {
    saved.push(change);
    const refusal = refusals.pop();
    if (refusal) throw new Error(refusal);
    profile = { ...profile, ...change };
    return read();
  }

  graphqlClient.setLink(
    new ApolloLink(
      ({ operationName = '', variables }) =>
        new Observable((observer) => {
          try {
            observer.next({ data: answers[operationName]?.(variables) as Record<string, unknown> });
            observer.complete();
          } catch (error) {
            observer.error(error);
          }
        }),
    ),
  );
  provideProfilePictures({
    getRandom: async () => ({ id: 'teal', path: findImage('teal')?.path ?? '' }),
    resize: (address) => address,
  });
  return { saved, refusals };
}

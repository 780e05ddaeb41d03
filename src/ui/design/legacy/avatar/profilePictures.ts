export interface DefaultPicture {
  id: string;
  /** The picture's address. */
  path: string;
}

/** What the avatars ask of the maker's cloud. */
export interface ProfilePictures {
  /** Any one of the pictures for people who have none of their own. */
  getRandom: () => Promise<DefaultPicture | undefined>;
  /** The address under which a stored picture is served in a size for this screen. */
  resize: (address: string) => string;
}

let source: ProfilePictures = { getRandom: async () => undefined, resize: (address) => address };

/** Called once at start-up. */
export function provideProfilePictures(provided: ProfilePictures): void {
  source = provided;
}

export const getProfilePictures = (): ProfilePictures => source;

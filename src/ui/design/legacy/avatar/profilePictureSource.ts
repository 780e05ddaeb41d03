export interface DefaultPicture {
  id: string;
  /** Address of the picture. */
  path: string;
}

/** Functions of the cloud that avatars need. */
export interface ProfilePictureSource {
  /** Returns a random default picture for users who have none. */
  getRandom: () => Promise<DefaultPicture | undefined>;
  /** Returns the address at which the cloud serves a stored picture in a size for this screen. */
  resize: (address: string) => string;
}

let source: ProfilePictureSource = { getRandom: async () => undefined, resize: (address) => address };

/**
 * Sets the functions that avatars use. Called once when the app starts, so that views don't depend on the cloud's code.
 */
export function provideProfilePictureSource(provided: ProfilePictureSource): void {
  source = provided;
}

export const getProfilePictureSource = (): ProfilePictureSource => source;

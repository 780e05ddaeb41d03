export interface Photo {
  /** Public address of the photo, or its path on the phone. */
  urlSource: { uri: string };
  /** Copy on the phone, shown until the photo from `urlSource` has loaded. */
  localUrlSource?: { uri: string };
  /** Whether the photo is being uploaded. */
  loading?: boolean;
}

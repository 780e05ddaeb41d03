export interface Photo {
  /** Its public address, or its path on the phone. */
  urlSource: { uri: string };
  /** A copy on the phone, shown while the other loads. */
  localUrlSource?: { uri: string };
  /** It is on its way to the service. */
  loading?: boolean;
}

import type { PhoneWorldLink } from './types';

/** A phone has a world of its own. */
export const { onPhoneEvent, tellPhoneWorld, readPhoneWorld }: PhoneWorldLink = {
  onPhoneEvent: () => () => {},
  tellPhoneWorld: () => {},
  readPhoneWorld: async () => undefined,
};

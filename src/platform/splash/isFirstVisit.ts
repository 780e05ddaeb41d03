import { ONBOARDING } from '@/base/onboardingKeys';
import { readStored } from '@/platform/keyValue/browserStorage';

/**
 * Keys of the stored user data. The second entry contains the changes since the first one was written. Users who have
 * just signed in are only in the second.
 */
const RECORDS = ['persist:root', 'persist:root:changes'];

/** Whether nobody has signed in with this browser yet, and no link leads to one of the app's pages. */
export const isFirstVisit =
  !readStored(ONBOARDING.COMPLETED) &&
  !RECORDS.some((record) => readStored(record)?.includes('user_id')) &&
  globalThis.location?.pathname === '/';

import { ONBOARDING } from '@/base/onboardingKeys';
import { readStored } from '@/platform/keyValue/browserStorage';

/** What is stored of the user. Somebody who has just signed in stands only in the second, which has what changed since the first. */
const RECORDS = ['persist:root', 'persist:root:changes'];

/** Nobody has signed in with this browser yet, nor does a link lead to one of the app's pages. */
export const isNewHere =
  !readStored(ONBOARDING.COMPLETED) &&
  !RECORDS.some((record) => readStored(record)?.includes('user_id')) &&
  globalThis.location?.pathname === '/';

import { ONBOARDING } from '@/base/onboardingKeys';
import { storage } from '@/platform/keyValue/index.web';

/** What is stored of the user. Somebody who has just signed in stands only in the second, which has what changed since the first. */
const RECORDS = ['persist:root', 'persist:root:changes'];

/** Nobody has signed in with this browser yet, nor does a link lead to one of the app's pages. */
export const isNewHere =
  !storage.getString(ONBOARDING.COMPLETED) &&
  !RECORDS.some((record) => storage.getString(record)?.includes('user_id')) &&
  globalThis.location?.pathname === '/';

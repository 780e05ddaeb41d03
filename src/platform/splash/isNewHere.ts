import { ONBOARDING } from '@/base/onboardingKeys';
import { storage } from '@/platform/keyValue/index.web';

/** Nobody has signed in with this browser yet, nor does a link lead to one of the app's pages. */
export const isNewHere =
  !storage.getString(ONBOARDING.COMPLETED) &&
  !storage.getString('persist:root')?.includes('user_id') &&
  globalThis.location?.pathname === '/';

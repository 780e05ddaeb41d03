import { loadPatiently } from '@/base/loadPatiently';
import { splash } from '@/platform/splash';
import { isNewHere } from '@/platform/splash/isNewHere';
import type { LoadFamilies } from './loadFamilies';

/**
 * Most of the workers' code is for appliances, and nobody has one before they have signed in: whoever is new here gets the first
 * screen without it. To everybody else it comes together with the app.
 */
export const loadFamilies: LoadFamilies = async (start) => {
  if (isNewHere) {
    await splash.usable;
    // The first press leads to one of these.
    await Promise.allSettled([import('@/account/signIn/SignIn'), import('@/account/signUp/SignUp')]);
  }
  const { families } = await loadPatiently(() => import('./families'));
  start(families);
};

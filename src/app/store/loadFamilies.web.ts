import { loadPatiently } from '@/base/loadPatiently';
import { neededCode } from '@/platform/restart/neededCode';
import { splash } from '@/platform/splash';
import { isNewHere } from '@/platform/splash/isNewHere';
import type { LoadFamilies } from './loadFamilies';

let isMissing = false;

async function load() {
  try {
    const { families } = await import('./families');
    isMissing = false;
    return families;
  } catch (error) {
    isMissing = true;
    throw error;
  }
}

/** Fails where the workers could not be loaded and still can't: a page that asks something of them would wait for ever. */
export async function checkFamilies(): Promise<void> {
  if (isMissing) await load();
}

/**
 * Most of the workers' code is for appliances, and nobody has one before they have signed in: a person who is new here gets the
 * first screen without it. To everybody else it comes together with the app.
 */
export const loadFamilies: LoadFamilies = async (start, onMissing) => {
  if (isNewHere) {
    await splash.usable;
    // The first press leads to one of these.
    await Promise.allSettled([import('@/account/signIn/SignIn'), import('@/account/signUp/SignUp')]);
  }
  const tryToLoad = () =>
    load().catch((error) => {
      onMissing();
      throw error;
    });
  start(await loadPatiently(neededCode(tryToLoad)));
};

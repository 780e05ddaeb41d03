import { loadWithRetry } from '@/base/loadWithRetry';
import { loadOrRestart } from '@/platform/restart/loadOrRestart';
import { splash } from '@/platform/splash';
import { isFirstVisit } from '@/platform/splash/isFirstVisit';
import type { LoadWorkers } from './loadWorkers';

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

/**
 * If the workers couldn't be loaded before, tries again. Throws if this fails, so that a page that needs them can show
 * an error instead of waiting forever.
 */
export async function ensureWorkersLoaded(): Promise<void> {
  if (isMissing) await load();
}

/**
 * Loads the workers. For new users, this begins only when the first screen can be used: most of this code is for
 * appliances, which they don't have before signing in. For returning users, the workers load together with the app.
 */
export const loadWorkers: LoadWorkers = async (start, onMissing) => {
  if (isFirstVisit) {
    await splash.usable;
    // Load the screens that the first press can open.
    await Promise.allSettled([import('@/account/signIn/SignIn'), import('@/account/signUp/SignUp')]);
  }
  const tryToLoad = () =>
    load().catch((error) => {
      onMissing();
      throw error;
    });
  start(await loadWithRetry(loadOrRestart(tryToLoad)));
};

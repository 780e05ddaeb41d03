import { systemLog } from '@/base/log';
import type { Restart } from './types';

/** Matches the addresses of the app's entry bundles in the start page. Their names change with each release. */
const FIRST_FILES = /\/_expo\/static\/js\/web\/[\w.-]+\.js/g;

async function isOutdated(): Promise<boolean> {
  const page = await (await fetch('/', { cache: 'no-store' })).text();
  const own = [...document.scripts].map(({ src }) => src);
  return (page.match(FIRST_FILES) ?? []).some((file) => !own.some((src) => src.endsWith(file)));
}

export const restart: Restart = {
  restartApp: async () => window.location.reload(),
  async restartIfOutdated() {
    try {
      if (await isOutdated()) await restart.restartApp();
    } catch (error) {
      systemLog.info('Failed to check for a newer release:', error);
    }
  },
};

import { navigationLog } from '@/base/log';
import { wait } from '@/base/wait';
import { dynamicLinks } from '@/links/DynamicLinks';
import { linkingConfig, linkPrefixes } from '@/navigation/linkPaths';
import { incomingLinks } from '@/platform/links';
import { notifications } from '@/platform/notifications';
import { push } from '@/platform/push';
import { isAuthenticated } from '@/state/auth/user';
import { handleDynamicLink } from './dynamicLinkHandler';

/** The first screen waits for the address no longer than this. */
const LIMIT_MS = 5000;

const urlOf = (opened?: { data?: Record<string, unknown> }): string | undefined =>
  typeof opened?.data?.url === 'string' ? opened.data.url : undefined;

async function findInitialUrl(): Promise<string | undefined> {
  // Asked at once: a person who leaves the app while a short link is looked up gets no other chance.
  const local = notifications.getLaunchNotification().then(urlOf);
  const pushed = push.getLaunchMessage().then(urlOf);
  // The caller that awaits it hears of the failure.
  for (const url of [local, pushed]) url.catch(() => {});
  const link = await dynamicLinks.getInitialLink();
  return (
    (link && (await handleDynamicLink({ link, isInitial: true }))) ||
    (await incomingLinks.getInitialUrl()) ||
    (await local) ||
    (await pushed)
  );
}

/** Where links come from. They are followed only while somebody is signed in, and never kept for later. */
export const linkingOptions = {
  prefixes: linkPrefixes,
  config: linkingConfig,

  /** The address that the app starts with. `onLate` hears one that a slow service tells too late for that. */
  async getInitialURL(onLate: (url: string) => void): Promise<string | undefined> {
    if (!isAuthenticated()) return undefined;
    let isLate = false;
    const found = findInitialUrl().catch((error) => {
      navigationLog.error('No initial link:', error);
      return undefined;
    });
    found.then((url) => {
      if (isLate && url && isAuthenticated()) onLate(url);
    });
    const limit = wait(LIMIT_MS).then(() => {
      isLate = true;
      return undefined;
    });
    return Promise.race([found, limit]);
  },

  /** Hears the addresses to open while the app runs; answers how to stop. */
  subscribe(listener: (url: string) => void): () => void {
    const open = (url?: string) => {
      if (url && isAuthenticated()) listener(url);
    };
    const feeds = [
      dynamicLinks.onLink(async (link) => open(await handleDynamicLink({ link, isInitial: false }))),
      incomingLinks.onUrl(open),
      push.onMessageOpened((message) => open(urlOf(message))),
      notifications.onForegroundPress((pressed) => open(urlOf(pressed))),
      notifications.onBackgroundPress((pressed) => open(urlOf(pressed))),
    ];
    return () => {
      for (const stop of feeds) stop();
    };
  },
};

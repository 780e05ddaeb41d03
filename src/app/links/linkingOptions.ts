import { navigationLog } from '@/base/log';
import { wait } from '@/base/wait';
import { dynamicLinks } from '@/links/DynamicLinks';
import { linkingConfig, linkPrefixes } from '@/navigation/linkPaths';
import { incomingLinks } from '@/platform/links';
import { notifications } from '@/platform/notifications';
import { push } from '@/platform/push';
import { isAuthenticated } from '@/state/auth/user';
import { handleDynamicLink } from './dynamicLinkHandler';

/** Maximum time that the first screen waits for the link that started the app. */
const LIMIT_MS = 5000;

const urlOf = (opened?: { data?: Record<string, unknown> }): string | undefined =>
  typeof opened?.data?.url === 'string' ? opened.data.url : undefined;

async function findInitialUrl(): Promise<string | undefined> {
  // Read tapped notifications before the short link is requested from the service. They might be lost if the user
  // leaves the app during this request.
  const local = notifications.getLaunchNotification().then(urlOf);
  const pushed = push.getLaunchMessage().then(urlOf);
  // Ignore the error here. The code that awaits the promise handles it.
  for (const url of [local, pushed]) url.catch(() => {});
  const link = await dynamicLinks.getInitialLink();
  return (
    (link && (await handleDynamicLink({ link, isInitial: true }))) ||
    (await incomingLinks.getInitialUrl()) ||
    (await local) ||
    (await pushed)
  );
}

/**
 * Sources of the links that the app follows. Links are only followed while a user is signed in, and never stored for
 * later.
 */
export const linkingOptions = {
  prefixes: linkPrefixes,
  config: linkingConfig,

  /** Returns the address that the app starts with. If a slow service returns it too late, `onLate` receives it. */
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

  /** Calls a listener with each address to open while the app runs. Returns a function that stops this. */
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

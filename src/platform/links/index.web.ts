import { onPhoneEvent } from '@/platform/phoneWorld';
import type { IncomingLinks } from './types';

/** Shared links carry the app's own link in the query of the web site's address; a page of the app takes the same. */
const startUrl = new URLSearchParams(globalThis.location?.search).get('url') ?? undefined;

export const incomingLinks: IncomingLinks = {
  getInitialUrl: async () => startUrl,
  onUrl: (listener) => onPhoneEvent('url', ({ url }) => listener(url)),
};

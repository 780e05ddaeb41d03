import { onPhoneEvent } from '@/platform/phoneWorld';
import type { IncomingLinks } from './types';

/**
 * Deep link that opened the page. Shared links are addresses of the maker's web site, with the deep link in the query.
 * The app's own pages accept the same query.
 */
const startUrl = new URLSearchParams(globalThis.location?.search).get('url') ?? undefined;

export const incomingLinks: IncomingLinks = {
  getInitialUrl: async () => startUrl,
  onUrl: (listener) => onPhoneEvent('url', ({ url }) => listener(url)),
};

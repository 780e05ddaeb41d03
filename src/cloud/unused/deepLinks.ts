import { WEB_DOMAIN } from '@/base/mediaHosts';
import { AppConstants } from '@/platform/appConstants';

/** Decodes a text from an external link. Malformed texts are returned as they are. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** Returns the query parameters of a deep link. If a parameter is repeated, the last one counts. */
export function getDeepLinkParams(link: string): Record<string, string> {
  const query = decode(link.replace(`${AppConstants.deepLink}/?`, ''));
  return Object.fromEntries(
    query
      .split('&')
      .filter(Boolean)
      .map((pair) => {
        const [key = '', ...value] = pair.split('=');
        return [key, value.join('=')];
      }),
  );
}

/** Returns the address after `?url=` in a link to the maker's website. Null for other links. */
export function extractUrlFromDeepLink(link: string): string | null {
  const decoded = decode(link);
  const domainAt = decoded.indexOf(WEB_DOMAIN);
  const marker = '?url=';
  const urlAt = decoded.lastIndexOf(marker);
  return domainAt >= 0 && urlAt > domainAt ? decoded.slice(urlAt + marker.length) : null;
}

import { WEB_DOMAIN } from '@/base/mediaHosts';
import { AppConstants } from '@/platform/appConstants';

/** Links come from outside, so a broken escape must not throw. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** The query parameters of a deep link; of a repeated one the last. */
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

/** The address that a link to the maker's web site carries for the app. */
export function extractUrlFromDeepLink(link: string): string | null {
  const decoded = decode(link);
  const domainAt = decoded.indexOf(WEB_DOMAIN);
  const marker = '?url=';
  const urlAt = decoded.lastIndexOf(marker);
  return domainAt >= 0 && urlAt > domainAt ? decoded.slice(urlAt + marker.length) : null;
}

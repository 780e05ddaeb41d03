/*
 * Checks how short links are created and expanded, with the link service mocked and the toasts
 * real. Creating a link posts the full address first and then sends the preview, using the ids
 * from the first answer. Expanding checks the host and path before it asks the service, then
 * decodes the address it gets back.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { toasts } from '@/ui/design/toast/toasts';
import { DynamicLinks } from './DynamicLinks';
import * as shortLinkService from './shortLinkService';

vi.mock('./shortLinkService');
const service = vi.mocked(shortLinkService);
const links = new DynamicLinks({ domain: 'go.example', androidURL: 'android', iphoneURL: 'iphone' });

// Calls and answers would otherwise carry over to the next test and break the checks that the
// service wasn't called.
beforeEach(() => vi.resetAllMocks());

const recipe = { description: 'Slow', image: 'roast.jpg', title: 'Roast' };
const request = {
  link: 'https://site.example',
  social: recipe,
  queryParams: { url: 'torvel:///recipes/7/story' },
};

test('a shared link contains its deep link and has a preview', async () => {
  service.postLinks.mockResolvedValue({ id: 'L1', DomainId: 5, shortURL: 'https://go.example/abc' });
  expect(await links.buildShortLink(request)).toBe('https://go.example/abc');
  expect(service.postLinks).toHaveBeenCalledWith({
    originalURL: 'https://site.example?url=torvel%3A%2F%2F%2Frecipes%2F7%2Fstory',
    title: 'Roast',
    domain: 'go.example',
    androidURL: 'android',
    iphoneURL: 'iphone',
  });
  // The preview isn't awaited, but its request starts before `buildShortLink` returns, so it can
  // be checked here. The order of the pairs matters: fixed properties first, then those of
  // `recipe` as written.
  expect(service.putLinksOpengraphDomainIdLinkId).toHaveBeenCalledWith(5, 'L1', [
    ['url', 'https://site.example'],
    ['site_name', 'Torvel'],
    ['type', 'website'],
    ['description', 'Slow'],
    ['image', 'roast.jpg'],
    ['title', 'Roast'],
  ]);
});

test("a link without a domain id has no preview, and a failed preview doesn't break the link", async () => {
  service.postLinks.mockResolvedValueOnce({ id: 'L1', shortURL: 'one' });
  expect(await links.buildShortLink(request)).toBe('one');
  // Must come before the next link, which does request a preview.
  expect(service.putLinksOpengraphDomainIdLinkId).not.toHaveBeenCalled();

  service.postLinks.mockResolvedValueOnce({ id: 'L1', DomainId: 5, shortURL: 'two' });
  service.putLinksOpengraphDomainIdLinkId.mockRejectedValue(new Error('down'));
  expect(await links.buildShortLink(request)).toBe('two');

  service.postLinks.mockRejectedValue(new Error('down'));
  await expect(links.buildShortLink(request)).rejects.toThrow('down');
  expect(toasts.getShown()?.text1).toBe("Couldn't create the link");
});

test('a short link is expanded even if a messenger has added a query to it', async () => {
  const originalURL = 'https://site.example/?url=torvel%3A%2F%2F%2Fbasket&utm_source=mail&utm_medium=web';
  service.getLinksExpand.mockResolvedValue({ originalURL, utmSource: 'chat' });
  // The service's own tag wins over the query, so the source is "chat" and not "mail". The medium
  // comes from the query because the service sent none.
  expect(await links.decodeLink('https://go.example/a/b?fbclid=1')).toEqual({
    url: 'https://site.example/?url=torvel:///basket&utm_source=mail&utm_medium=web',
    params: { url: 'torvel:///basket', utm_source: 'mail', utm_medium: 'web' },
    baseUrl: 'https://site.example',
    path: '/',
    utmTags: { source: 'chat', medium: 'web' },
  });
  expect(service.getLinksExpand).toHaveBeenCalledWith({ domain: 'go.example', path: 'a/b' });
});

// The last two have the right host but an empty path.
test.each(['https://elsewhere.example/abc', 'torvel://basket', 'https://go.example', 'https://go.example/'])(
  "%s isn't one of the app's short links",
  async (url) => {
    expect(await links.decodeLink(url)).toBeUndefined();
    expect(service.getLinksExpand).not.toHaveBeenCalled();
  },
);

// The first address has a broken escape sequence, so decoding it throws. The second decodes but
// isn't a URL. Both errors end in a toast and undefined, whereas `buildShortLink` throws its error
// again.
test.each(['https://site.example/?url=%E0%A4%A', 'no address'])(
  'a short link to %s opens nothing',
  async (url) => {
    service.getLinksExpand.mockResolvedValue({ originalURL: url });
    expect(await links.decodeLink('https://go.example/abc')).toBeUndefined();
    expect(toasts.getShown()?.text1).toBe("Couldn't open the link");
  },
);

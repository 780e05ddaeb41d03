import { Linking } from 'react-native';
import { expect, test, vi } from 'vitest';
import { openLink } from './openLink';

test.each([
  ['https://shop.example/cart?id=1', true],
  ['mailto:help@torvel.example', true],
  ['grocer://cart/1', true],
  ['javascript:alert(1)', false],
  [' JavaScript:alert(1)', false],
  ['java\nscript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
  ['file:///etc/hosts', false],
  ['shop.example/cart', false],
  ['', false],
])('the external address %j is opened: %s', async (link, isOpened) => {
  const openURL = vi.spyOn(Linking, 'openURL').mockReset().mockResolvedValue(undefined);
  expect(await openLink(link)).toBe(isOpened);
  expect(openURL).toHaveBeenCalledTimes(Number(isOpened));
});

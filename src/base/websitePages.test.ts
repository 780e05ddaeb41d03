import { expect, test } from 'vitest';
import { config } from './config';
import { isWebsitePage, TORVEL_URL_CONSTANTS } from './websitePages';

test.each([
  [TORVEL_URL_CONSTANTS.TOS, true],
  [`${config.WEBSITE_URL}.evil.example/pages/privacy`, false],
  [config.WEBSITE_URL.replace('://', '://evil.example/'), false],
  ['javascript:alert(1)', false],
  ['/pages/privacy', false],
  ['', false],
])('%s is on the maker’s website: %s', (address, isOwn) => {
  expect(isWebsitePage(address)).toBe(isOwn);
});

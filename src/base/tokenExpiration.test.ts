import { expect, test } from 'vitest';
import { getTokenExpiration } from './tokenExpiration';

const tokenOf = (claims: object) => `head.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.sign`;

test.each([
  [undefined, null],
  ['', null],
  [tokenOf({ name: 'Zoë ÿ?>~', exp: 1_893_456_000 }), 1_893_456_000_000],
  [tokenOf({ sub: '7' }), null],
  [tokenOf({ exp: 0 }), null],
])('%s', (token, expiry) => {
  expect(getTokenExpiration(token)).toBe(expiry);
});

test('an invalid token throws an error', () => {
  expect(() => getTokenExpiration('nothing')).toThrow();
});

import { expect, test } from 'vitest';
import { getNetworkStatus, getWifiIcon } from './networks';

test.each([
  ['an open network', { ssid: 'Guests', auth: 0 }, undefined],
  ['a secured one', { ssid: 'Kitchen', auth: 3 }, 'lock'],
  ['one that doesn’t say', { ssid: 'Kitchen' }, 'lock'],
  ['a hidden one', { auth: 0 }, undefined],
  ['the longest name', { ssid: 'x'.repeat(31), auth: 0 }, undefined],
  ['a longer name', { ssid: 'x'.repeat(32), auth: 0 }, 'infoSquare'],
  ['signs that count twice', { ssid: '🍗'.repeat(16), auth: 0 }, 'infoSquare'],
])('%s has its sign', (_, network, sign) => {
  expect(getNetworkStatus(network)?.name).toBe(sign);
});

test('the waves show how strong a network is', () => {
  const icons = [-30, -50, -51, -70, -71, 0, undefined].map(getWifiIcon);
  expect(icons).toEqual(['wifi3', 'wifi3', 'wifi2', 'wifi2', 'wifi1', 'wifi1', 'wifi1']);
});

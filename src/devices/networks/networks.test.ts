/*
 * Pins the limits at which the status icon and the Wi-Fi icon change.
 */
import { expect, test } from 'vitest';
import { getNetworkStatus, getWifiIcon } from './networks';

// The emoji takes two UTF-16 units, so 16 of them make 32 and exceed the limit of 31.
test.each([
  ['an open network', { ssid: 'Guests', auth: 0 }, undefined],
  ['a secured network', { ssid: 'Kitchen', auth: 3 }, 'lock'],
  ['a network with unknown security', { ssid: 'Kitchen' }, 'lock'],
  ['a hidden network', { auth: 0 }, undefined],
  ['a name of the maximum length', { ssid: 'x'.repeat(31), auth: 0 }, undefined],
  ['a name that is too long', { ssid: 'x'.repeat(32), auth: 0 }, 'infoSquare'],
  ['a name that is too long because of its emoji', { ssid: '🍗'.repeat(16), auth: 0 }, 'infoSquare'],
])('%s has the right icon', (_, network, sign) => {
  expect(getNetworkStatus(network)?.name).toBe(sign);
});

// The limits belong to the stronger icon: -50 gives 'wifi3' and -70 gives 'wifi2'. 0 counts as no
// reading.
test('the Wi-Fi icon shows the signal strength', () => {
  const icons = [-30, -50, -51, -70, -71, 0, undefined].map(getWifiIcon);
  expect(icons).toEqual(['wifi3', 'wifi3', 'wifi2', 'wifi2', 'wifi1', 'wifi1', 'wifi1']);
});

/*
 * Checks the colours that `getStatusColor` picks for an appliance's card. Each row of the table
 * changes a few props of a connected oven without problems, and the test compares the card's
 * colour and the text colour with the expected pair. Several rows combine two conditions, which
 * pins down the order in which the function tests them.
 */
import { expect, test } from 'vitest';
import { OPERATING_STATE as State } from '@/base/catalogue/cookerCodes';
import { getStatusColor, type StatusProps } from './statusColors';

/**
 * State and status are separate arguments, because the colour can depend on both: error 1 gives
 * `warning` in the ERROR state, but `danger` while the cooker is cooking.
 */
const cooker = (operating_state: number, status = {}) => ({
  category_id: '2',
  is_wifi_connected: 1,
  state: { operating_state },
  status,
});
const hub = { category_id: '3', is_bt_connected: 1, registered_list: ['A'] };
const oven = { category_id: '4' };

/**
 * The defaults describe a device without problems, so a row names just what differs. For the plain
 * oven, no branch applies and both colours stay undefined.
 */
const show = (props: Partial<StatusProps>) =>
  getStatusColor({
    device: oven,
    isInternetReachable: true,
    clientStatus: 'connected',
    otaStatus: undefined,
    appUpdateNeeded: false,
    hasTimeDrift: false,
    ...props,
  });

// Order matters in the rows with two conditions: a running update (1) wins over missing internet,
// but missing internet wins over a failed update (768).
test.each<[string, Partial<StatusProps>, string | undefined, string | undefined]>([
  ['an oven in use', {}, undefined, undefined],
  ['a wrong clock', { hasTimeDrift: true, otaStatus: 1 }, 'bgMain', 'error'],
  ['a hub that needs a newer app', { device: hub, appUpdateNeeded: true }, 'bgMain', 'text'],
  ['a running update', { otaStatus: 1, isInternetReachable: false }, 'warning', 'bgContent'],
  ['a finished update', { otaStatus: 0 }, 'primary', 'bgContent'],
  ['an update that failed in the app', { otaStatus: -5 }, 'bgMain', 'error'],
  ['an update that failed on the appliance', { otaStatus: 768 }, 'bgMain', 'error'],
  ['no internet', { otaStatus: 768, isInternetReachable: false }, 'lowEmphasis', 'bgContent'],
  [
    'a hub without a connection to the cloud',
    { device: hub, clientStatus: 'disconnected' },
    'bgMain',
    'text',
  ],
  [
    'a cooker without a connection to the cloud',
    { device: cooker(0), clientStatus: 'disconnected' },
    'bgMain',
    'error',
  ],
  ['a hub in Bluetooth range', { device: hub }, 'bgMain', 'warning'],
  ['a hub without probes', { device: { ...hub, registered_list: [] } }, 'neutral', 'bgContent'],
  [
    'a cooker that is cooking despite an error',
    { device: cooker(State.COOKING, { operating_error: 1 }) },
    'danger',
    'text',
  ],
  ['a cooker with an error', { device: cooker(State.ERROR, { operating_error: 1 }) }, 'warning', 'bgContent'],
  ['a cooker with an unknown error', { device: cooker(State.ERROR) }, undefined, 'bgContent'],
  ['a cooker on standby', { device: cooker(State.STANDBY) }, 'info', 'bgContent'],
  ['a sleeping cooker', { device: cooker(State.SLEEP) }, 'bgContent', 'text'],
  ['a cooker without Wi-Fi', { device: { ...cooker(4), is_wifi_connected: 0 } }, 'neutral', 'bgContent'],
])('colours of an appliance’s card: %s', (_, props, statusColor, textColor) => {
  // Icon colours aren't compared, so a change to them doesn't fail this test.
  const shown = show(props);
  expect([shown.statusColor, shown.textColor]).toEqual([statusColor, textColor]);
});

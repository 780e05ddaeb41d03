import { type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { concerning } from '@/state/access/concerning';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';

/** An appliance that is back says within so long what it does. */
const NEWS_MS = 30_000;

const links = ['is_wifi_connected', 'is_bt_connected'] as const;
type Link = (typeof links)[number];

/** By appliance and link, since when it has been heard without a gap, in ms. */
const heardSince = new Map<string, Partial<Record<Link, number>>>();

interface Report {
  deviceId: string;
  device?: DeviceRecord;
}

const changedLinks = ({ deviceId, device = {} }: Report): Link[] =>
  links.filter((link) => link in device && !!device[link] !== !!heardSince.get(deviceId)?.[link]);

/**
 * Whether an appliance has come back a moment ago, or the app has. A cook that it doesn't know any more was then not ended by
 * somebody: the power was gone.
 */
export const hasJustReturned = (deviceId: string, now: number): boolean =>
  Object.values(heardSince.get(deviceId) ?? {}).some((since) => now - since < NEWS_MS);

/** Notes which appliances come back. */
export function* followReturns(): SagaGenerator<void> {
  heardSince.clear();
  const { match } = deviceActionCreators.updateDevice;
  const ofLinks = concerning(match, (_state, report) => changedLinks(report).length > 0);
  yield* takeEvery(ofLinks, ({ payload }) => {
    const changes = changedLinks(payload).map((link) => [
      link,
      payload.device?.[link] ? Date.now() : undefined,
    ]);
    heardSince.set(payload.deviceId, { ...heardSince.get(payload.deviceId), ...Object.fromEntries(changes) });
  });
  // What happened meanwhile at home is news, too.
  yield* takeEvery(wifiActionCreators.setWifiState, ({ payload: { clientStatus } }) => {
    if (clientStatus !== undefined && clientStatus !== ClientStatus.CONNECTED) heardSince.clear();
  });
}

import { call, put } from 'typed-redux-saga';
import { handleWifiUpdateProbes } from '@/devices/iot/intake';
import { DeviceGetCommand, DeviceSetCommand } from '@/devices/protocol/actions';
import { asFields, asList } from '@/devices/protocol/cloud/fields';
import { handleProbes } from '@/devices/protocol/cloud/probeLists';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { runCommand } from './sessionCommands';

/** How long an oven scans for probes by default, in seconds. */
const SCAN_DURATION = 600;

const update = (deviceId: string, device: DeviceRecord) => put(actions.updateDevice({ deviceId, device }));

export function* startScanProbes({ payload }: ReturnType<typeof actions.startScanProbes>) {
  const { deviceId, duration = SCAN_DURATION } = payload;
  const found = yield* runCommand(payload, DeviceSetCommand.startScanProbes, { duration });
  const { probes, ...lists } = handleProbes(asFields(found));
  yield* call(handleWifiUpdateProbes, { probes, deviceId });
  yield* update(deviceId, { ...(lists as DeviceRecord), system: { probe_scan_notification: true } });
}

export function* stopScanProbes({ payload }: ReturnType<typeof actions.stopScanProbes>) {
  try {
    yield* runCommand(payload, DeviceSetCommand.stopScanProbes);
  } finally {
    const device = { scanned_probes: [], system: { probe_scan_notification: false } };
    yield* update(payload.deviceId, device);
  }
}

export function* getProbes({ payload }: ReturnType<typeof actions.getProbes>) {
  const { deviceId, probeAddresses } = payload;
  const answer = yield* runCommand(payload, DeviceGetCommand.getProbe, { probeAddresses });
  const probes: ProbeRecord[] = asList(asFields(answer).probes);
  yield* call(handleWifiUpdateProbes, { probes, deviceId });
}

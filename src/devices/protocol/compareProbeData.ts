import { delay, put, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { isErrorWithCode } from '@/base/errors';
import { workerLog } from '@/base/log';
import { omitUnset } from '@/base/omitUnset';
import { DEVICES_SERVICE, type ServiceProbe } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { deviceActionCreators } from '@/state/device/actions';
import { accessoriesProbesSelector, probeSelector } from '@/state/device/probeSelectors';
import { deviceDockedListSelector } from '@/state/device/selectors';
import type { ProbeRecord, ProbeUpdateSource } from '@/state/device/types';
import { processUpdateProbeData } from './codecs/probeData';
import { filterProbeReport } from './filterProbeReport';

const SERVICE_NAMES: Readonly<Record<string, string | undefined>> = {
  probe_number: 'number',
  probe_size: 'size',
  probe_color: 'color',
};

export const readServiceProbe = (probe: ServiceProbe): ProbeRecord =>
  omitUnset(
    Object.fromEntries(Object.entries(probe).map(([name, value]) => [SERVICE_NAMES[name] ?? name, value])),
  );

const FROM_SERVICE = ['appearance', 'model_number', 'model_variant', 'name', 'probe_id'] as const;

/**
 * Whether details are missing that the devices service may know. False if the service has reported that it doesn't know
 * the probe.
 */
const isIncomplete = (probe: ProbeRecord | undefined) =>
  probe?.is_provisioned !== false && FROM_SERVICE.some((name) => !probe?.[name]);

interface ProbeIdentity {
  address: string;
  serialNumber?: string;
}

/**
 * Returns the details that the devices service has about a probe. Undefined if none are missing, or if the request
 * fails.
 */
export function* getProbeInfo({
  address,
  serialNumber,
}: ProbeIdentity): SagaGenerator<ProbeRecord | undefined> {
  const stored = yield* select(probeSelector, { probeAddress: address });
  if (!isIncomplete(stored)) return undefined;
  const serial = serialNumber || stored?.serial_number;
  const service = { ...DEVICES_SERVICE };
  try {
    const probe = serial
      ? yield* fetchApi({
          ...service,
          functionName: 'getProbeBySerialNumber',
          functionParams: [serial, 'appearance'],
        })
      : yield* fetchApi({
          ...service,
          functionName: 'getProbeByAddress',
          functionParams: [address, 'appearance'],
        });
    return { ...readServiceProbe(probe), is_provisioned: true };
  } catch (error) {
    workerLog.error('Error update probe appearanceByAddress', error);
    return isErrorWithCode(error) && error.code === 'NotFound' ? { is_provisioned: false } : undefined;
  }
}

/**
 * Pause between two queries for the same probe. Readings arrive every second, and the service may never complete the
 * probe.
 */
const LOOKUP_PAUSE_MS = 30_000;
const lookedUp = new Set<string>();

function* lookUp(identity: ProbeIdentity) {
  const { address } = identity;
  lookedUp.add(address);
  try {
    const probe = yield* getProbeInfo(identity);
    // Don't store the details if the probe is gone, because the user has signed out meanwhile.
    const stored = yield* select(probeSelector, { probeAddress: address });
    if (probe && stored) {
      // Keep the stored name, because the hub knows a new name before the service does.
      const named = { ...probe, ...(stored.name && { name: stored.name }) };
      yield* put(deviceActionCreators.updateProbe({ probeAddress: address, probe: named }));
    }
    yield* delay(LOOKUP_PAUSE_MS);
  } catch (error) {
    workerLog.error('Error update probe appearanceByAddress', error);
  } finally {
    lookedUp.delete(address);
  }
}

/**
 * Adds missing details from the devices service to a stored probe. Doesn't wait for the service, because newer readings
 * arrive meanwhile.
 */
export function* addMissingProbeDetails(probe: ProbeIdentity) {
  const stored = yield* select(probeSelector, { probeAddress: probe.address });
  if (isIncomplete(stored) && !lookedUp.has(probe.address)) yield* spawn(lookUp, probe);
}

interface Reading {
  probeData: ProbeRecord;
  updateSource: ProbeUpdateSource;
  /** ID of the appliance that reported the reading. */
  deviceId?: string;
}

/** Merges one reading into the stored probe. */
export function* compareProbeData({ probeData: report, updateSource, deviceId }: Reading) {
  try {
    const { address, serial_number: serialNumber } = report;
    const probeData = deviceId ? yield* select(filterProbeReport, report, deviceId) : report;
    if (!address || !probeData) return;
    const docked = yield* select(deviceDockedListSelector, { deviceId });
    const { shouldUpdate, updateProbe: probe } = processUpdateProbeData({
      probes: yield* select(accessoriesProbesSelector),
      probeData,
      updateSource,
      isProbeInDeviceDockedList: docked.includes(address),
      now: Date.now(),
    });
    if (shouldUpdate) yield* put(deviceActionCreators.updateProbe({ probeAddress: address, probe }));
    yield* addMissingProbeDetails({ address, serialNumber });
  } catch (error) {
    workerLog.error('saga compareProbeData error:', error);
  }
}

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
import { hearProbe } from './probeKeeper';

const SERVICE_NAMES: Readonly<Record<string, string | undefined>> = {
  probe_number: 'number',
  probe_size: 'size',
  probe_color: 'color',
};

/** A probe of the devices service, as the app keeps it. */
export const readServiceProbe = (probe: ServiceProbe): ProbeRecord =>
  omitUnset(
    Object.fromEntries(Object.entries(probe).map(([name, value]) => [SERVICE_NAMES[name] ?? name, value])),
  );

const FROM_SERVICE = ['appearance', 'model_number', 'model_variant', 'name', 'probe_id'] as const;

/** The service may still know more of the probe. It is asked no more once it has said that it doesn't know it. */
const isIncomplete = (probe: ProbeRecord | undefined) =>
  probe?.is_provisioned !== false && FROM_SERVICE.some((name) => !probe?.[name]);

interface Question {
  address: string;
  serialNumber?: string;
}

/** What the devices service adds to a probe; nothing when the app has it all, or the service can't be asked. */
export function* getProbeInfo({ address, serialNumber }: Question): SagaGenerator<ProbeRecord | undefined> {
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

/** Readings come every second, also of a probe that the service never completes and while it is out of reach. */
const LOOKUP_PAUSE_MS = 30_000;
const lookedUp = new Set<string>();

function* lookUp(question: Question) {
  const { address } = question;
  lookedUp.add(address);
  try {
    const probe = yield* getProbeInfo(question);
    // A person who has signed out meanwhile has no probes any more.
    const stored = yield* select(probeSelector, { probeAddress: address });
    if (probe && stored) {
      // The hub knows a new name first, so the stored one stays.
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

/** Adds what the devices service knows of a stored probe, on its own: newer readings come while it is asked. */
export function* completeProbe(question: Question) {
  const stored = yield* select(probeSelector, { probeAddress: question.address });
  if (isIncomplete(stored) && !lookedUp.has(question.address)) yield* spawn(lookUp, question);
}

interface Reading {
  probeData: ProbeRecord;
  updateSource: ProbeUpdateSource;
  /** The hub that reported it. */
  deviceId?: string;
}

/** Merges one reading into the stored probe. */
export function* compareProbeData({ probeData: report, updateSource, deviceId }: Reading) {
  try {
    const { address, serial_number: serialNumber } = report;
    const probeData = deviceId ? yield* select(hearProbe, report, deviceId) : report;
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
    yield* completeProbe({ address, serialNumber });
  } catch (error) {
    workerLog.error('saga compareProbeData error:', error);
  }
}

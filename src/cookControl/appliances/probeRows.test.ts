import { expect, test } from 'vitest';
import type { ProbeRecord } from '@/state/device/types';
import type { CookProcess, SessionDetail } from '@/state/process/types';
import { findProbeSession, organizeProbesIntoRows, sortProbesForDisplay } from './probeRows';

interface Hub {
  /** Numbered and named 1, 2, … as they come; each rests in its dock. */
  probes: ProbeRecord[];
  cooks?: CookProcess[];
  details?: Partial<SessionDetail>[];
  isConnected?: boolean;
  isBluetoothAvailable?: boolean;
}

/** Wide cards are written "1", pairs of narrow ones "1+2", and a "*" stands for a cook. */
function arrange({
  probes,
  cooks = [],
  details = [],
  isConnected,
  isBluetoothAvailable = true,
}: Hub): string {
  const numbered = probes.map((probe, index) => ({
    address: `${index + 1}`,
    number: index + 1,
    dock_number: index + 1,
    ...probe,
  }));
  const sessionDetails = Object.fromEntries(details.map((detail, index) => [index, detail as SessionDetail]));
  const sorted = sortProbesForDisplay({
    probes: numbered,
    uniqueProcesses: cooks,
    sessionDetails,
    isApplianceConnected: isConnected,
  });
  const rows = organizeProbesIntoRows(sorted, cooks, isBluetoothAvailable, sessionDetails);
  expect(
    rows.every((row) => row.every(({ variant }) => variant === (row.length === 1 ? 'full' : 'compact'))),
  ).toBe(true);
  return rows
    .map((row) => row.map(({ probe, session }) => probe.address + (session ? '*' : '')).join('+'))
    .join(' ');
}

const idle: ProbeRecord = {};
const outside: ProbeRecord = { dock_number: 0, is_active: 1 };
const lost: ProbeRecord = { dock_number: 0, is_active: 0 };
const ovenCook: CookProcess = {
  deviceId: 'oven',
  cookingSessions: [{ settings: { probe: { probe_address: '2' } } }] as never,
};

test.each<[string, Hub, string]>([
  ['one has its row for itself', { probes: [idle] }, '1'],
  ['of three the first does', { probes: [idle, idle, idle] }, '1 2+3'],
  ['four stand in pairs', { probes: [idle, idle, idle, idle] }, '1+2 3+4'],
  ['trouble needs room', { probes: [idle, { is_overheat: true }, idle, idle] }, '1 2 3+4'],
  ['a cook comes first', { probes: [idle, idle, idle], cooks: [{ probe_address: '3' }] }, '3* 1+2'],
  ['so does one of an oven', { probes: [idle, idle], cooks: [ovenCook] }, '2* 1'],
  [
    'and one whose summary has not been seen',
    { probes: [idle, idle], details: [{ subDeviceId: '2', showCookSummary: true }] },
    '2 1',
  ],
  [
    'a summary that has been seen says nothing more',
    { probes: [idle, idle], details: [{ subDeviceId: '2', showCookSummary: false }] },
    '1+2',
  ],
  ['a lost probe comes last', { probes: [lost, idle, idle, idle] }, '2+3 4+1'],
  ['a hub out of reach can not vouch for its docks', { probes: [idle, outside], isConnected: false }, '2+1'],
  [
    'also among cooks',
    { probes: [lost, idle], cooks: [{ probe_address: '1' }, { probe_address: '2' }] },
    '2* 1*',
  ],
  [
    'special editions come before the others',
    { probes: [idle, idle, { model_variant: 'TV12-PRC-02-R' }] },
    '3 1+2',
  ],
  [
    'in an order of their own',
    { probes: [{ model_variant: 'TV12-PRC-05-W' }, { model_variant: 'TV12-PRC-00-B' }] },
    '2+1',
  ],
  [
    'without Bluetooth a probe in the food explains itself',
    { probes: [idle, outside, idle], isBluetoothAvailable: false },
    '1 2 3',
  ],
])('%s', (_, hub, rows) => {
  expect(arrange(hub)).toBe(rows);
});

test('the order of the probes that were given stays', () => {
  const probes = [{ number: 2 }, { number: 1 }];
  sortProbesForDisplay({ probes, uniqueProcesses: [], sessionDetails: {} });
  expect(probes).toEqual([{ number: 2 }, { number: 1 }]);
});

test('a probe without an address has no cook, not even one without a probe', () => {
  expect(findProbeSession({}, [{ deviceId: 'cooker' }])).toBeUndefined();
});

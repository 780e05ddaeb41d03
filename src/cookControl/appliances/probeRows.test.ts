/*
 * Checks how a hub's probes are sorted and divided into rows. Each case describes a hub, which a
 * helper numbers, sorts and arranges with the real functions, in the same order as the hub's
 * summary does. The result is turned into a short text, so that a whole layout can be compared at
 * once.
 */
import { expect, test } from 'vitest';
import type { ProbeRecord } from '@/state/device/types';
import type { CookProcess, SessionDetail } from '@/state/process/types';
import { findProbeSession, organizeProbesIntoRows, sortProbesForDisplay } from './probeRows';

interface Hub {
  /** Probes of the hub. They get the addresses and numbers 1, 2, … in this order, and are docked by default. */
  probes: ProbeRecord[];
  cooks?: CookProcess[];
  details?: Partial<SessionDetail>[];
  /**
   * If left out, it stays undefined, and sortProbesForDisplay applies its own default of true.
   */
  isConnected?: boolean;
  isBluetoothAvailable?: boolean;
}

/** Returns the cards as text: "1" is a wide card, "1+2" a pair of narrow ones, and "*" marks a cook. */
function arrange({
  probes,
  cooks = [],
  details = [],
  isConnected,
  isBluetoothAvailable = true,
}: Hub): string {
  // The probe's own fields come last, so a case can override a default, such as the dock number
  // with 0.
  const numbered = probes.map((probe, index) => ({
    address: `${index + 1}`,
    number: index + 1,
    dock_number: index + 1,
    ...probe,
  }));
  // The indexes serve only as keys: the search for an unread summary looks at the values alone.
  const sessionDetails = Object.fromEntries(details.map((detail, index) => [index, detail as SessionDetail]));
  const sorted = sortProbesForDisplay({
    probes: numbered,
    uniqueProcesses: cooks,
    sessionDetails,
    isApplianceConnected: isConnected,
  });
  const rows = organizeProbesIntoRows(sorted, cooks, isBluetoothAvailable, sessionDetails);
  // Holds in all cases, so the text needn't mention variants: a card alone in its row is full, and
  // paired ones are compact.
  expect(
    rows.every((row) => row.every(({ variant }) => variant === (row.length === 1 ? 'full' : 'compact'))),
  ).toBe(true);
  // The mark comes from the row's session. A probe with just an unread summary has none, so it
  // appears without "*".
  return rows
    .map((row) => row.map(({ probe, session }) => probe.address + (session ? '*' : '')).join('+'))
    .join(' ');
}

const idle: ProbeRecord = {};
/**
 * Being active is enough to count as usable, so this probe keeps its rank even while the hub is
 * offline.
 */
const outside: ProbeRecord = { dock_number: 0, is_active: 1 };
const disconnectedProbe: ProbeRecord = { dock_number: 0, is_active: 0 };
/**
 * The cook has no probe_address of its own. The probe is named only in a session's settings, so a
 * match depends on getProbeAddress looking there.
 */
const ovenCook: CookProcess = {
  deviceId: 'oven',
  cookingSessions: [{ settings: { probe: { probe_address: '2' } } }] as never,
};

// Full cards break up pairs without changing the order. With probe 2 overheated, probe 1 is
// already waiting for a partner and is flushed as a full card, then 2 follows, and 3 and 4 form a
// pair: "1 2 3+4".
test.each<[string, Hub, string]>([
  ['a single probe gets a whole row', { probes: [idle] }, '1'],
  ['the first of three probes gets a whole row', { probes: [idle, idle, idle] }, '1 2+3'],
  ['four probes are shown in pairs', { probes: [idle, idle, idle, idle] }, '1+2 3+4'],
  ['an overheated probe gets a whole row', { probes: [idle, { is_overheat: true }, idle, idle] }, '1 2 3+4'],
  [
    'a probe with a cook comes first',
    { probes: [idle, idle, idle], cooks: [{ probe_address: '3' }] },
    '3* 1+2',
  ],
  ['a probe in an oven’s cook comes first, too', { probes: [idle, idle], cooks: [ovenCook] }, '2* 1'],
  [
    'a probe whose cook summary hasn’t been read comes first, too',
    { probes: [idle, idle], details: [{ subDeviceId: '2', showCookSummary: true }] },
    '2 1',
  ],
  [
    'a probe whose cook summary has been read is sorted as usual',
    { probes: [idle, idle], details: [{ subDeviceId: '2', showCookSummary: false }] },
    '1+2',
  ],
  ['a disconnected probe comes last', { probes: [disconnectedProbe, idle, idle, idle] }, '2+3 4+1'],
  [
    'while the hub is offline, its docked probes come last',
    { probes: [idle, outside], isConnected: false },
    '2+1',
  ],
  [
    'a disconnected probe also comes last among probes with a cook',
    { probes: [disconnectedProbe, idle], cooks: [{ probe_address: '1' }, { probe_address: '2' }] },
    '2* 1*',
  ],
  [
    'special editions come before other probes',
    { probes: [idle, idle, { model_variant: 'TV12-PRC-02-R' }] },
    '3 1+2',
  ],
  [
    'special editions have a fixed order',
    { probes: [{ model_variant: 'TV12-PRC-05-W' }, { model_variant: 'TV12-PRC-00-B' }] },
    '2+1',
  ],
  [
    'without Bluetooth, a probe outside its dock gets a whole row',
    { probes: [idle, outside, idle], isBluetoothAvailable: false },
    '1 2 3',
  ],
])('%s', (_, hub, rows) => {
  expect(arrange(hub)).toBe(rows);
});

test('sorting leaves the given list of probes unchanged', () => {
  // Given in descending order, so sorting in place would swap them and show up below.
  const probes = [{ number: 2 }, { number: 1 }];
  sortProbesForDisplay({ probes, uniqueProcesses: [], sessionDetails: {} });
  expect(probes).toEqual([{ number: 2 }, { number: 1 }]);
});

// Both addresses are undefined here and would be equal, so findProbeSession has to stop before
// comparing them.
test("a probe without an address doesn't match a cook without a probe", () => {
  expect(findProbeSession({}, [{ deviceId: 'cooker' }])).toBeUndefined();
});

import { expect, test } from 'vitest';
import { getCookingErrorType, getThermometerErrorType } from './errorTypes';

const DOOR = 1;
const PROBE = 16;
const IDLE = 17;

test.each([
  ['a failed sensor and an open door', { operatingError: 4, operatingWarning: DOOR }, 'tempSensorFailure'],
  ['a stopped cook and no connection', { operatingError: 11, isConnected: false }, 'cookingStopped'],
  ['an open door and no connection', { operatingWarning: DOOR, isConnected: false }, 'closeDoor'],
  ['an idle warning', { operatingWarning: IDLE, localAckTimer: 0 }, 'idleWarning'],
  [
    'a confirmation due at the oven, where the app needn’t show it',
    { operatingWarning: IDLE, localAckTimer: 60 },
    undefined,
  ],
  [
    'a confirmation due at the oven',
    { operatingWarning: IDLE, localAckTimer: 60, showLocalAckRequired: true },
    'localAckRequired',
  ],
  [
    'a confirmation due at the oven, and no connection',
    { operatingWarning: IDLE, localAckTimer: 60, isConnected: false },
    'lostConnection',
  ],
  ['a badly inserted probe', { operatingWarning: PROBE, probeStatus: 5 }, 'probeInsertionError'],
  ['an unknown problem of its probe', { operatingWarning: PROBE, probeStatus: 4 }, undefined],
])('the right error is shown for an oven with %s', (_, cook, type) => {
  expect(getCookingErrorType({ isConnected: true, ...cook })).toBe(type);
});

test('each warning of a hub about its probes has an error type', () => {
  const types = [0, 11, 12, 13, 14, 15, 16].map((operatingWarning) =>
    getThermometerErrorType({ operatingWarning }),
  );
  expect(types).toEqual([
    undefined,
    'thermometerProbeDisconnected',
    'thermometerSensorFail',
    'thermometerOverheat',
    'thermometerLowBattery',
    'thermometerInsertionWarning',
    undefined,
  ]);
});

import { expect, test } from 'vitest';
import { getCookingErrorType, getThermometerErrorType } from './errorTypes';

const DOOR = 1;
const PROBE = 16;
const IDLE = 17;

test.each([
  [
    'a sensor that failed, with the door open',
    { operatingError: 4, operatingWarning: DOOR },
    'tempSensorFailure',
  ],
  ['a stop while the link is down', { operatingError: 11, isConnected: false }, 'cookingStopped'],
  ['an open door while the link is down', { operatingWarning: DOOR, isConnected: false }, 'closeDoor'],
  ['nobody there', { operatingWarning: IDLE, localAckTimer: 0 }, 'idleWarning'],
  ['nobody near, elsewhere', { operatingWarning: IDLE, localAckTimer: 60 }, undefined],
  [
    'nobody near',
    { operatingWarning: IDLE, localAckTimer: 60, showLocalAckRequired: true },
    'localAckRequired',
  ],
  [
    'nobody near, unheard',
    { operatingWarning: IDLE, localAckTimer: 60, isConnected: false },
    'lostConnection',
  ],
  ['a probe that sits badly', { operatingWarning: PROBE, probeStatus: 5 }, 'probeInsertionError'],
  ['a probe with an unknown trouble', { operatingWarning: PROBE, probeStatus: 4 }, undefined],
])('an oven with %s', (_, cook, type) => {
  expect(getCookingErrorType({ isConnected: true, ...cook })).toBe(type);
});

test('a hub warns of its probes', () => {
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

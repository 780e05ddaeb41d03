/*
 * Checks how a reading is merged into a stored probe: which fields count as changes, which are
 * held back, and when the probe needs an update. Most tests go through the helper read, which
 * applies one reading to the shared probe stored at a fixed current time. Times of readings are in
 * seconds and the stored one is 120, so a time stamp of 121 marks a new reading and a lower one a
 * late reading. Expected results list just the changes, not the whole probe.
 */
import { expect, test } from 'vitest';
import { SENSOR_FAIL_THRESHOLD } from '@/base/catalogue/probeReadings';
import type { ProbeMap, ProbeRecord, ProbeUpdateSource } from '@/state/device/types';
import { updateProbeMap } from '@/state/device/updates';
import { processUpdateProbeData } from './probeData';

const address = 'aa:bb:cc:01:02:03';

const stored: ProbeRecord = {
  address,
  internal_temp: 130,
  ambient_temp: 250,
  is_sensor_fail: false,
  is_overheat: false,
  showAmbient: true,
  dock_number: 1,
  rssi: -50,
  time_stamp: 120,
  last_update_source: 'wifi',
};

/**
 * This is in milliseconds, unlike the time stamps. It equals 150 seconds, so the stored reading is
 * 30 seconds old.
 */
const NOW = 150_000;

/**
 * The defaults describe a reading from the cloud for a probe that isn't in this hub's dock. The
 * address is added to each reading, because the stored probe is looked up by it.
 */
const read = (
  reading: ProbeRecord,
  updateSource: ProbeUpdateSource = 'wifi',
  { probe = stored, isDocked = false } = {},
) =>
  processUpdateProbeData({
    probes: { [address]: probe },
    probeData: { address, ...reading },
    updateSource,
    isProbeInDeviceDockedList: isDocked,
    now: NOW,
  });

test('older readings that arrive late don’t replace the temperatures', () => {
  const readings: [ProbeUpdateSource, ProbeRecord][] = [
    ['bluetooth_notify', { internal_temp: 110, ambient_temp: 240, dock_number: 2, time_stamp: 100 }],
    ['wifi', { internal_temp: 120, ambient_temp: 245, time_stamp: 110 }],
  ];
  // Applies each reading to the result of the one before. The first late reading must not lower
  // the stored time, or the second one, at 110, would pass for new.
  const probes = readings.reduce<ProbeMap>(
    (before, [updateSource, reading]) => {
      const probeData = { address, ...reading };
      const { shouldUpdate, updateProbe } = processUpdateProbeData({
        probes: before,
        probeData,
        updateSource,
        isProbeInDeviceDockedList: false,
        now: NOW,
      });
      return shouldUpdate ? updateProbeMap(before, { probeAddress: address, probe: updateProbe }) : before;
    },
    { [address]: stored },
  );
  // The dock number is the one field that a late reading may still change here. The temperatures,
  // the time and the source stay those of the newer reading.
  expect(probes[address]).toEqual({ ...stored, dock_number: 2 });
});

test('a new reading is stored in whole degrees, and updates the state of the probe', () => {
  const { updateProbe } = read({
    internal_temp: 149.6,
    ambient_temp: 80.4,
    tip1_temp: 148.52,
    rssi: -60,
    time_stamp: 121,
  });
  // The fields is_sensor_fail and is_overheat were computed too, but equal the stored values and
  // so aren't listed. The air at 80 °F is cool enough to turn showAmbient off.
  expect(updateProbe).toEqual({
    internal_temp: 150,
    ambient_temp: 80,
    tip1_temp: 149,
    showAmbient: false,
    rssi: -60,
    time_stamp: 121,
    last_update_source: 'wifi',
  });
});

test.each<[string, ProbeRecord, ProbeRecord]>([
  [
    'a broken sensor doesn’t change the temperatures',
    { internal_temp: SENSOR_FAIL_THRESHOLD, ambient_temp: 300 },
    { is_sensor_fail: true },
  ],
  [
    'a probe that is too hot counts as overheated',
    { internal_temp: 220, ambient_temp: 250 },
    { internal_temp: 220, is_overheat: true },
  ],
  [
    'air that is neither cool nor hot doesn’t decide whether its temperature is shown',
    { internal_temp: 130, ambient_temp: 118 },
    { ambient_temp: 118, showAmbient: undefined },
  ],
  [
    'a reading without temperatures doesn’t change the state of the sensors',
    { battery_level: 80, internal_temp: undefined },
    { battery_level: 80 },
  ],
])('%s', (_, reading, changes) => {
  const { updateProbe } = read({ ...reading, time_stamp: 121 });
  // toStrictEqual tells an undefined field from a missing one. showAmbient must be present as
  // undefined to clear the stored value, whereas an undefined internal temperature must not appear
  // at all.
  expect(updateProbe).toStrictEqual({ ...changes, time_stamp: 121, last_update_source: 'wifi' });
});

test('a new reading counts even if the clock was set back after the last one', () => {
  // The stored time of 3700 seconds lies after the current time of 150, so it can't prove that a
  // reading from second 149 is older.
  const probe = { ...stored, time_stamp: 3700 };
  expect(read({ internal_temp: 131, time_stamp: 149 }, 'wifi', { probe }).updateProbe).toEqual({
    internal_temp: 131,
    time_stamp: 149,
    last_update_source: 'wifi',
  });
});

test('a reading without a time keeps the stored one', () => {
  // An undefined time stamp in the result could overwrite the stored one when the two are merged,
  // so the field itself has to be absent.
  expect(read({ battery_level: 80 }).updateProbe).not.toHaveProperty('time_stamp');
});

test.each([
  ['a probe that isn’t in this hub', 'wifi', false, undefined],
  ['a probe that was taken out of this hub', 'wifi', true, 0],
  ['a probe that was read directly', 'insta_read', false, 0],
] as const)(
  'a probe counts as undocked (dock number 0) only if this hub or the probe itself reports it: %s',
  (_, source, isDocked, dockNumber) => {
    // The stored dock number is 1, so an accepted 0 shows up as a change. In the first case the 0
    // is ignored and the field is missing.
    expect(read({ dock_number: 0, time_stamp: 121 }, source, { isDocked }).updateProbe.dock_number).toBe(
      dockNumber,
    );
  },
);

test('a repeated reading changes nothing', () => {
  // Removes the time and the source, so that the rest repeats the stored values exactly.
  const { time_stamp, last_update_source, ...reading } = stored;
  expect(read({ ...reading, time_stamp: 121 }).shouldUpdate).toBe(false);
  // Bluetooth reports `true`, the cloud reports 1. This must not count as a change.
  const probe = { ...stored, is_active: true };
  expect(read({ is_active: 1, time_stamp: 121 }, 'wifi', { probe }).shouldUpdate).toBe(false);
  // The signal strength is returned along with the time and the source, but none of them sets
  // shouldUpdate. Otherwise nearly every reading would count as a change.
  expect(read({ ...reading, rssi: -52, time_stamp: 121 })).toEqual({
    shouldUpdate: false,
    updateProbe: { rssi: -52, time_stamp: 121, last_update_source: 'wifi' },
  });
});

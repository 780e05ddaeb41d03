/*
 * Checks, row by row, which outcome `getPressOutcome` gives for a status and the facts about the
 * pressed entry. The base inputs `probe` and `cooker` describe an unproblematic entry, and a row
 * overrides just the fields that matter to it.
 */
import { expect, test } from 'vitest';
import { BatteryStatus } from '@/base/catalogue/statusCodes';
import { StatusEnum as Status } from '@/state/device/connectivity';
import { getPressOutcome } from './pressOutcome';

const full = { battery_level: 100, battery_status: BatteryStatus.Discharging };
const empty = { ...full, battery_level: 2 };
const probe = { isProbe: true, isOwnCook: false, cookingTime: 0, probeLevel: 90, hubBattery: full };
const cooker = { isProbe: false, isOwnCook: false, cookingTime: 0 };
/**
 * Four hours in seconds, 14,400. It stands for a long cook, in contrast to the `cookingTime` of 0
 * in the base inputs.
 */
const hours = 4 * 3600;

// Neighbouring rows isolate one condition. A probe level of 11 is accepted with a cooking time of
// 0, but gives `probeBatteryLow` with 14,400. A hub level of 2 gives `hubBatteryLow` for the long
// cook, unless the hub is charging.
test.each([
  [Status.Available, cooker, 'choose'],
  [Status.Disconnected, cooker, 'askToReconnect'],
  [Status.InUse, cooker, 'notAvailable'],
  [Status.InUse, { ...cooker, isOwnCook: true }, 'askToEnd'],
  [Status.InUseDisconnected, { ...cooker, isOwnCook: true }, 'askToEnd'],
  [Status.UpdateFirmware, cooker, 'updateFirmware'],
  [Status.Error, probe, 'sensorFailure'],
  [Status.Disconnected, probe, 'probeDisconnected'],
  [Status.Selected, { ...probe, cookingTime: hours, probeLevel: 2 }, 'choose'],
  [Status.LowBattery, probe, 'lowBattery'],
  [Status.LowBattery, { ...probe, hubBattery: empty }, 'notEnoughBattery'],
  [Status.LowBattery, { ...probe, hubBattery: undefined }, 'notEnoughBattery'],
  [Status.Available, { ...probe, probeLevel: 11, hubBattery: empty }, 'choose'],
  [Status.Available, { ...probe, cookingTime: hours }, 'choose'],
  [Status.Available, { ...probe, cookingTime: hours, probeLevel: 11 }, 'probeBatteryLow'],
  [Status.Available, { ...probe, cookingTime: hours, hubBattery: empty }, 'hubBatteryLow'],
  [
    Status.Available,
    { ...probe, cookingTime: hours, hubBattery: { ...empty, battery_status: BatteryStatus.Charging } },
    'choose',
  ],
  [Status.Available, { ...probe, cookingTime: hours, probeLevel: 11, hubBattery: empty }, 'notEnoughBattery'],
] as const)('pressing an entry with the status %s and %j results in "%s"', (status, input, outcome) => {
  expect(getPressOutcome({ status, ...input })).toBe(outcome);
});

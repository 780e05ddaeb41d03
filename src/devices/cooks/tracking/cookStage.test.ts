/*
 * Checks how `resolveStage` weighs an appliance's last report against what the phone has recorded
 * about a recipe's cook. The first test keeps the oven's report the same and varies the cook's
 * record. The second keeps the record and varies when the appliance was last heard. Both build the
 * store directly from state and dispatch nothing.
 */
import { expect, test } from 'vitest';
import { OPERATING_ERROR } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState, DeviceState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { CookOutcome } from '@/state/process/cookOutcome';
import type { CookProcess } from '@/state/process/types';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { CookStage, resolveStage } from './cookStage';

const { DONE, ERROR } = ApplianceSessionState;
const done = { state: SessionCookingState.COMPLETE, remaining_cooking_time: 0 };
/**
 * The state must differ from COMPLETE, because that is checked before the probe error and would
 * make the cook count as done.
 */
const outside = {
  ...done,
  state: SessionCookingState.TERMINATED,
  operating_error: OPERATING_ERROR.PROBE_OUTSIDE_FOOD,
};

test.each<[string, CookProcess, CookOutcome]>([
  ['done', { cookingSessions: [done], applianceSession: { state: DONE } }, CookOutcome.Done],
  [
    'raw because its probe was beside it',
    { cookingSessions: [outside], applianceSession: { state: ERROR } },
    CookOutcome.StoppedByAppliance,
  ],
])('if the oven reports that a recipe’s food is done, the food may be %s', (_, cook, outcome) => {
  const oven = {
    device: { model_number: 'TV11' },
    device_state: DeviceState.COOKING_SESSION_RUNNING,
    appliance_session: { state: DONE },
    cooking_sessions: [{ ...done, session_id: 'g' }],
  };
  const { getState } = startTestStore<typeof slices>({
    state: {
      Device: { uniqueDevices: { oven } },
      Process: { uniqueProcesses: { g: { deviceId: 'oven', guidedId: 'g', ...cook } } },
    },
  });
  // The noted outcome is the same in both cases. The completed session overrides it with Done,
  // while the probe error leaves the reported stage undefined, so that the noted outcome is used.
  const cookQuery = {
    deviceId: 'oven',
    sessionId: 'g',
    isSent: true,
    outcome: CookOutcome.StoppedByAppliance,
  };
  expect(resolveStage(getState(), cookQuery)).toEqual({ stage: CookStage.Over, outcome });
});

test.each([
  ['an oven', { device: { model_number: 'TV11' }, device_state: DeviceState.STANDBY }],
  ['a cooker', { device: { model_number: 'TP21-6-WIFI' } }],
])('the last report of %s doesn’t count if it is from before the cook was sent', (_, appliance) => {
  // The appliance took the cook at 2000. A report from 1000 is older, so the cook is still
  // waiting. A report from 3000 counts, and as it shows no cook and no outcome is noted, the stage
  // is NotSent.
  const getStage = (heardAt: number) => {
    const { getState } = startTestStore<typeof slices>({
      state: {
        Device: { uniqueDevices: { pot: { ...appliance, state: { heardAt } } } },
        Process: { uniqueProcesses: { g: { deviceId: 'pot', guidedId: 'g', takenAt: 2000 } } },
      },
    });
    return resolveStage(getState(), { deviceId: 'pot', sessionId: 'g', isSent: true }).stage;
  };
  expect([getStage(1000), getStage(3000)]).toEqual([CookStage.Waiting, CookStage.NotSent]);
});

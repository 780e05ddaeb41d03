import { expect, test } from 'vitest';
import { OPERATING_ERROR } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState, DeviceState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { CookFate } from '@/state/process/fate';
import type { CookProcess } from '@/state/process/types';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { CookStage, judgeStage } from './cookStage';

const { DONE, ERROR } = ApplianceSessionState;
const done = { state: SessionCookingState.COMPLETE, remaining_cooking_time: 0 };
const outside = {
  ...done,
  state: SessionCookingState.TERMINATED,
  operating_error: OPERATING_ERROR.PROBE_OUTSIDE_FOOD,
};

test.each<[string, CookProcess, CookFate]>([
  ['done', { cookingSessions: [done], applianceSession: { state: DONE } }, CookFate.Done],
  [
    'raw, as its probe lay beside it',
    { cookingSessions: [outside], applianceSession: { state: ERROR } },
    CookFate.GivenUp,
  ],
])('a recipe’s food is %s, whose oven says that it is done', (_, cook, fate) => {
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
  const question = { deviceId: 'oven', sessionId: 'g', isSent: true, fate: CookFate.GivenUp };
  expect(judgeStage(getState(), question)).toEqual({ stage: CookStage.Over, fate });
});

test.each([
  ['an oven', { device: { model_number: 'TV11' }, device_state: DeviceState.STANDBY }],
  ['a cooker', { device: { model_number: 'TP21-6-WIFI' } }],
])('what %s said last may be older than the cook that it has taken', (_, pot) => {
  const judge = (heardAt: number) => {
    const { getState } = startTestStore<typeof slices>({
      state: {
        Device: { uniqueDevices: { pot: { ...pot, state: { heardAt } } } },
        Process: { uniqueProcesses: { g: { deviceId: 'pot', guidedId: 'g', takenAt: 2000 } } },
      },
    });
    return judgeStage(getState(), { deviceId: 'pot', sessionId: 'g', isSent: true }).stage;
  };
  expect([judge(1000), judge(3000)]).toEqual([CookStage.Waiting, CookStage.NotSent]);
});

import { expect, test } from 'vitest';
import { CookingSessionCommand as Cook, DeviceGetCommand } from './actions';
import { getRequestPayload } from './cookerBodies';

test.each([
  [
    Cook.startCook,
    { notification_key: 'client:1', session_id: 5, command: 1, cooking_time: 600 },
    ['cook'],
    [{ notification_key: 'client:1', session_id: 5, command: 7, cooking_time: 600 }],
  ],
  [Cook.updateCook, { keep_warm: 1 }, ['set_cooking_params'], [{ command: 7, keep_warm: 1 }]],
  [
    Cook.updateCook,
    { sessionId: 5, cooking_time: 60 },
    ['set_cooking_params'],
    [{ command: 7, session_id: 5, cooking_time: 60 }],
  ],
  [Cook.resumeCook, { sessionId: 5 }, ['set_operation'], [{ command: 7, action: 1 }]],
  [Cook.pauseCook, { sessionId: 5 }, ['set_operation'], [{ command: 7, action: 2 }]],
  [Cook.cancelCook, { sessionId: 5, isFinished: true }, ['set_operation'], [{ command: 7, action: 3 }]],
  [
    DeviceGetCommand.getState,
    undefined,
    ['get_object', 'get_object'],
    [{ command: 7, object: ['device_info', 'settings', 'state', 'status'] }, { object: ['favorites'] }],
  ],
])('encodes %s with %j', (action, payload, updates, values) => {
  expect(getRequestPayload({ action, requestId: 7, payload })).toEqual({ updates, values });
});

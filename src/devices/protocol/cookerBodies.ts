import { OPERATING_COMMAND } from '@/base/catalogue/cookerCodes';
import { CookingSessionCommand, DeviceGetCommand, type ProtocolAction } from './actions';
import type { Fields, RequestId } from './types';

/**
 * The messages of a command to a cooker. `values` contains the message for each of the `updates`, in the same order.
 */
interface CookerBody {
  updates: string[];
  values: Fields[];
}

interface CookRequest {
  /** The cooker returns this ID in its report, as `last_command.id`. */
  requestId: RequestId;
  payload?: Fields;
}

/** Message that starts a cook with all its settings. The cooker then waits until the user presses its Start button. */
const createStartCookPayload = ({ requestId, payload }: CookRequest): CookerBody => ({
  updates: ['cook'],
  values: [{ ...payload, command: requestId }],
});

/**
 * Replaces the current cook. The message is sent as a setting, which takes effect at once. If it was sent as a command,
 * the cooker would refuse a second cook.
 */
const createReplaceCookPayload = ({ requestId, payload }: CookRequest): CookerBody => ({
  updates: ['set_setting'],
  values: [{ ...payload, command: requestId }],
});

/** Sends only the settings that change. */
function createUpdateCookPayload({ requestId, payload }: CookRequest): CookerBody {
  const { sessionId, ...settings } = payload ?? {};
  const session = sessionId ? { session_id: sessionId } : {};
  return { updates: ['set_cooking_params'], values: [{ ...settings, ...session, command: requestId }] };
}

const operate = (action: number) => (requestId: RequestId) => ({
  updates: ['set_operation'],
  values: [{ command: requestId, action }],
});
const createPauseCookPayload = operate(OPERATING_COMMAND.STOP);
const createResumeCookPayload = operate(OPERATING_COMMAND.START);
const createCancelCookPayload = operate(OPERATING_COMMAND.CANCEL);

const createDeviceGetStatePayload = (requestId: RequestId): CookerBody => ({
  updates: ['get_object', 'get_object'],
  values: [
    { command: requestId, object: ['device_info', 'settings', 'state', 'status'] },
    { object: ['favorites'] },
  ],
});

const builders: Partial<Record<ProtocolAction, (request: CookRequest) => CookerBody>> = {
  [DeviceGetCommand.getState]: ({ requestId }) => createDeviceGetStatePayload(requestId),
  [CookingSessionCommand.startCook]: createStartCookPayload,
  [CookingSessionCommand.replaceCook]: createReplaceCookPayload,
  [CookingSessionCommand.pauseCook]: ({ requestId }) => createPauseCookPayload(requestId),
  [CookingSessionCommand.resumeCook]: ({ requestId }) => createResumeCookPayload(requestId),
  [CookingSessionCommand.updateCook]: createUpdateCookPayload,
  [CookingSessionCommand.cancelCook]: ({ requestId }) => createCancelCookPayload(requestId),
};

export const isCookerAction = (action: ProtocolAction): boolean => action in builders;

export function getRequestPayload({
  action,
  ...request
}: CookRequest & { action: ProtocolAction }): CookerBody | undefined {
  return builders[action]?.(request);
}

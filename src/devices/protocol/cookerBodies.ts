import { OPERATING_COMMAND } from '@/base/catalogue/cookerCodes';
import { CookingSessionCommand, DeviceGetCommand, type ProtocolAction } from './actions';
import type { Fields, RequestId } from './types';

/** What is published: each value goes to the cooker's topic of the update at the same place. */
interface CookerBody {
  updates: string[];
  values: Fields[];
}

interface CookRequest {
  /** The cooker reports it as the `id` of its `last_command`. */
  requestId: RequestId;
  payload?: Fields;
}

/** A whole cook. The cooker then waits until somebody presses Start on it. */
const createStartCookPayload = ({ requestId, payload }: CookRequest): CookerBody => ({
  updates: ['cook'],
  values: [{ ...payload, command: requestId }],
});

/** The cooker refuses a cook while it has one. Among its settings, the new one takes the place of the old and begins at once. */
const createReplaceCookPayload = ({ requestId, payload }: CookRequest): CookerBody => ({
  updates: ['set_setting'],
  values: [{ ...payload, command: requestId }],
});

/** Only the settings that change. */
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

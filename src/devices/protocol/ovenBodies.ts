/*
 * Builds the commands for ovens from the app's actions. A table maps each action to a builder, and
 * `getRequestPayload` looks the builder up and runs it. Commands for a cook share the helper
 * `cooking`, which adds the prefix and the session ID, while those for the oven itself are written
 * out. The table also decides which actions count as supported, so an action without an entry
 * there is refused.
 */
import { CookingSessionCommand, DeviceGetCommand, DeviceSetCommand, type ProtocolAction } from './actions';
import type { Fields, RequestId } from './types';

interface OvenRequest {
  /** Name of the command. It forms the last levels of the oven's command topic. */
  command: string;
  /**
   * Returned to the caller beside the data. The response is matched by it.
   */
  requestId: RequestId;
  /**
   * Left out by commands that need nothing but their name.
   */
  data?: Fields;
}

/**
 * The request ID travels inside the payload, so builders that pass on the remaining fields have to
 * take it out first.
 */
type Payload = Fields & { requestId: RequestId };
type Builder = (payload: Payload) => OvenRequest;

/** Returns the builder of a command for one cook. `getData` returns the data besides the session ID. */
const cooking =
  (name: string, getData?: (payload: Payload) => Fields): Builder =>
  (payload) => ({
    command: `cooking-session/${name}`,
    requestId: payload.requestId,
    data: { session_id: payload.sessionId, ...getData?.(payload) },
  });

/** Sends the cook's settings unchanged, because the oven uses the same names as the app. */
const createStartCookPayload = cooking(
  'start',
  ({ requestId: _, sessionId: __, probeNumber, ...settings }) => ({ probe_number: probeNumber, settings }),
);

/** Changes one cooking function if `method_id` is set, otherwise the settings of the whole cook. */
const createUpdateCookPayload = cooking(
  'update',
  ({ requestId: _, sessionId: __, method_id, settings, ...cookSettings }) =>
    method_id ? { method_id, settings } : { settings: cookSettings },
);

/**
 * These four send only the session ID. Other fields of the payload are ignored.
 */
const createPauseCookPayload = cooking('pause');
const createResumeCookPayload = cooking('resume');
const createSkipPreheatPayload = cooking('skip-preheat');
const createKeepWarmPayload = cooking('keep-warm');
/**
 * Picks the name for each call: `{ sessionId: 's', isFinished: true }` becomes
 * `cooking-session/end`, and without `isFinished` it is `cooking-session/cancel`. The flag itself
 * isn't sent.
 */
const createCancelCookPayload: Builder = (payload) => cooking(payload.isFinished ? 'end' : 'cancel')(payload);

/** Acknowledges the notification of a step that waits for the user. */
const createAckCookAlertPayload = cooking('acknowledge-notification', ({ actionId, alertId }) => ({
  notification_id: actionId ?? alertId,
}));

/** The oven calls the steps of a cook "methods". */
const createStartCookActionPayload = cooking('start-method', ({ actionId }) => ({ method_id: actionId }));
/**
 * `before` is passed on next to the new method. In the tests it holds the ID of another method.
 */
const createAddCookActionPayload = cooking('add-method', ({ before, method }) => ({ before, method }));
const createUpdateCookActionPayload = cooking('update-method', ({ method }) => ({ method }));
/**
 * Takes the ID from `methodId`, whereas starting a method reads it from `actionId`.
 */
const createRemoveCookMethodPayload = cooking('remove-method', ({ methodId }) => ({ method_id: methodId }));

/**
 * This and the next two pick one field by name, so anything else in the payload stays behind. A
 * duration of 90 for `add-time` gives `{ session_id: 's', duration: 90 }`.
 */
const createDelayPayload = cooking('delay', ({ duration }) => ({ duration }));
const createAddTimePayload = cooking('add-time', ({ duration }) => ({ duration }));
/**
 * The value may be negative, for example -15 to shorten the time.
 */
const createAdjustTimePayload = cooking('adjust-time', ({ adjust }) => ({ adjust }));

/**
 * Has no `data` key at all, and needs no session, as it asks about the whole oven.
 */
const createDeviceGetStatePayload: Builder = ({ requestId }) => ({ command: 'state/get', requestId });
const createDeviceGetProbePayload: Builder = ({ requestId, probeAddresses }) => ({
  command: 'probe/get',
  requestId,
  data: { probe_addresses: probeAddresses },
});
/**
 * Sends all fields but the request ID under the names they have in the app. Whatever a caller adds
 * to the payload therefore reaches the oven.
 */
const createDeviceSetHapticPayload: Builder = ({ requestId, ...data }) => ({
  command: 'haptic/update',
  requestId,
  data,
});
/**
 * Passes its fields on in the same way, for example `{ racks: [1] }`.
 */
const createOvenIOUpdatePayload: Builder = ({ requestId, ...data }) => ({
  command: 'oven-io/update',
  requestId,
  data,
});
/**
 * Only the duration is sent, and stopping the scan below needs no data.
 */
const createDeviceStartScanProbesPayload: Builder = ({ requestId, duration }) => ({
  command: 'probe/start-scan-notification',
  requestId,
  data: { duration },
});
const createDeviceStopScanProbesPayload: Builder = ({ requestId }) => ({
  command: 'probe/stop-scan-notification',
  requestId,
});

/**
 * An action has to be entered here to be sent at all. `cancelAllCooks` has no entry, since ovens
 * have no command for it.
 */
const builders: Partial<Record<ProtocolAction, Builder>> = {
  [DeviceGetCommand.getState]: createDeviceGetStatePayload,
  [DeviceGetCommand.getProbe]: createDeviceGetProbePayload,
  [CookingSessionCommand.startCook]: createStartCookPayload,
  [CookingSessionCommand.updateCook]: createUpdateCookPayload,
  [CookingSessionCommand.pauseCook]: createPauseCookPayload,
  [CookingSessionCommand.cancelCook]: createCancelCookPayload,
  [CookingSessionCommand.ackCookAlert]: createAckCookAlertPayload,
  [CookingSessionCommand.startCookAction]: createStartCookActionPayload,
  [CookingSessionCommand.addCookAction]: createAddCookActionPayload,
  [CookingSessionCommand.updateCookAction]: createUpdateCookActionPayload,
  [CookingSessionCommand.removeCookMethod]: createRemoveCookMethodPayload,
  [CookingSessionCommand.keepWarm]: createKeepWarmPayload,
  [CookingSessionCommand.delay]: createDelayPayload,
  [CookingSessionCommand.addTime]: createAddTimePayload,
  [CookingSessionCommand.adjustTime]: createAdjustTimePayload,
  [CookingSessionCommand.resumeCook]: createResumeCookPayload,
  [CookingSessionCommand.skipPreheat]: createSkipPreheatPayload,
  [DeviceSetCommand.setHaptic]: createDeviceSetHapticPayload,
  [DeviceSetCommand.startScanProbes]: createDeviceStartScanProbesPayload,
  [DeviceSetCommand.stopScanProbes]: createDeviceStopScanProbesPayload,
  [DeviceSetCommand.ovenIOUpdate]: createOvenIOUpdatePayload,
};

/**
 * Looks only at whether there is an entry, so support doesn't depend on the oven's firmware
 * version.
 */
export const isOvenAction = (action: ProtocolAction): boolean => action in builders;

/**
 * Returns undefined for an action without a builder. The caller has to check for that before
 * publishing.
 */
export function getRequestPayload({
  action,
  payload,
}: {
  action: ProtocolAction;
  payload: Payload;
}): OvenRequest | undefined {
  return builders[action]?.(payload);
}

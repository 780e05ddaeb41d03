import { fork, put } from 'typed-redux-saga';
import { SystemComponents } from '@/base/catalogue/statusCodes';
import { logEvent } from '@/platform/analytics';
import { takeInTurn } from '@/state/access/takeInTurn';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { smartDeviceActionCreators as actions, type QueuedAlert } from '@/state/smartDevice/actions';
import { createApplianceChangeHandler } from './applianceChanges';
import { showOvenEndsWhileOffline } from './offlinePhone';

const { processErrorMessage, shiftSystemAlerts, shiftWarnings } = globalErrorActionCreators;

const differs = (first: QueuedAlert, second: QueuedAlert | undefined, fields: readonly string[]): boolean =>
  first.deviceId !== second?.deviceId ||
  fields.some((field) => first.data?.[field] !== second?.data?.[field]);

const addressOf = (alert: QueuedAlert | undefined) =>
  (alert?.data?.probe as { address?: string } | undefined)?.address;

const handleNewSystemAlerts = withErrorLogging(
  'error in handling new system alerts',
  function* ({ payload }: ReturnType<typeof actions.handleNotificationAlerts>) {
    const [alert] = payload.alerts;
    const [last] = payload.prevAlerts;
    if (!alert) return;
    const { system_alert: number, system_component: component } = alert.data ?? {};
    const isNew =
      differs(alert, last, ['system_alert', 'system_component']) || addressOf(alert) !== addressOf(last);
    if (number !== undefined && component !== undefined && isNew) {
      const probeAddress = component === SystemComponents.PROBE ? addressOf(alert) : undefined;
      const code = `sa_${component}_${number}`;
      yield* put(processErrorMessage({ code, deviceId: alert.deviceId, probeAddress }));
    }
    yield* put(shiftSystemAlerts());
  },
);

const handleNewWarnings = withErrorLogging(
  'error in handling new warnings',
  function* ({ payload }: ReturnType<typeof actions.handleNotificationWarnings>) {
    const [warning] = payload.warnings;
    const [last] = payload.prevWarnings;
    if (!warning) return;
    const { deviceId } = warning;
    const { operating_warning, session_id = '', probe_address } = warning.data ?? {};
    if (differs(warning, last, ['session_id', 'probe_address', 'operating_warning'])) {
      if (operating_warning) {
        logEvent('device.cooking_session.warning', { operating_warning, session_id, device_id: deviceId });
      }
      const probeAddress = probe_address as string | undefined;
      yield* put(processErrorMessage({ code: `ow_${operating_warning}`, deviceId, probeAddress }));
    }
    yield* put(shiftWarnings());
  },
);

/** Turns what appliances report into alerts. */
export function* smartDeviceRootSaga() {
  yield* fork(showOvenEndsWhileOffline);
  yield* fork(() => takeInTurn(actions.handleNewDevicesData, createApplianceChangeHandler()));
  yield* fork(() => takeInTurn(actions.handleNotificationAlerts, handleNewSystemAlerts));
  yield* fork(() => takeInTurn(actions.handleNotificationWarnings, handleNewWarnings));
}

import { call, delay, takeEvery } from 'typed-redux-saga';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { deviceActionCreators, type StartCookCommand } from '@/state/device/actions';
import type { DeviceRecord, ProbeRecord, RecordedDataEntry } from '@/state/device/types';
import type { CookProcess, SessionDetail } from '@/state/process/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';

/** Alert rules of a steak that is removed from the heat at 135 °F and rests for ten minutes. */
export const steakAlertRules = {
  remove: {
    notification_id: 'remove',
    notification_category: Category.REMOVE_FROM_HEAT,
    condition: { internal_temp: { gte: 135 } },
  },
  rest: { notification_id: 'rest', notification_category: Category.REST_TIME_COMPLETE, timer: 600 },
  closing: { notification_id: 'closing', timer: 300 },
};

/** Returns the steak's cook while the hub follows the given rule. `triggered` is the alert that was raised last. */
export function createCookAtRule(
  rule: keyof typeof steakAlertRules,
  isRunning: boolean,
  { remaining = 0, triggered }: { remaining?: number; triggered?: keyof typeof steakAlertRules } = {},
): CookProcess {
  return {
    cooking_state_notifications: Object.values(steakAlertRules),
    // Hubs report numbers instead of booleans.
    state_notification: { notification_id: rule, is_running: Number(isRunning), remaining_time: remaining },
    ...(triggered && { triggered_notification: { notification_id: triggered, is_reminder: 0 } }),
  };
}

export const ids = { deviceId: 'hub', probeAddress: 'probe', sessionId: 'steak' };

interface Kitchen {
  process?: CookProcess;
  probe?: ProbeRecord;
  hub?: DeviceRecord;
  recorded?: RecordedDataEntry;
  detail?: Partial<SessionDetail>;
  isOnline?: boolean;
  clientStatus?: ClientStatus;
}

/** Starts a store with a hub on Wi-Fi and a probe in a steak. The steak was at 40 °F when the cook began. */
export const startSteak = (kitchen?: Kitchen) => startTestStore({ state: createSteakState(kitchen) });

/** Returns the state that `startSteak` uses. */
export function createSteakState({
  process,
  probe,
  hub,
  recorded,
  detail,
  isOnline = true,
  clientStatus = ClientStatus.CONNECTED,
}: Kitchen = {}) {
  const { deviceId, probeAddress: address, sessionId } = ids;
  const processObj = { sessionId, deviceId, probe_address: address, model_number: 'TV12-1-HUB', ...process };
  return {
    Device: {
      uniqueDevices: {
        [deviceId]: {
          device_id: deviceId,
          device: { model_number: 'TV12-1-HUB', device_name: 'Grill hub' },
          is_wifi_connected: true,
          registered_list: [address],
          ...hub,
        },
      },
      accessories: {
        probes: { [address]: { address, number: 1, is_active: 1, battery_level: 90, ...probe } },
      },
      recordedData: { [sessionId]: { internal_temp: 40, connectivityType: 'wifi', ...recorded } },
    },
    Process: {
      uniqueProcesses: process ? { [sessionId]: processObj } : {},
      sessionDetails: { [sessionId]: { sessionId, createdAt: '2024-05-01T12:00:00Z', ...detail } },
    },
    Network: { netInfo: { isInternetReachable: isOnline } as never },
    Wifi: { clientStatus },
  };
}

/**
 * Simulates the hub "hub" behind the cloud. It records and executes each command, except for those in
 * `rejectedCommands`.
 */
export function createMockHub(rejectedCommands: readonly string[] = []) {
  const sent: [command: string, data: unknown][] = [];
  function* answerCommands() {
    yield* takeEvery(wifiActionCreators.publish, function* ({ payload }) {
      const { command = '', data, requestId } = payload.payload as Record<string, string>;
      // Queries aren't recorded, and their answers are empty.
      if (!command.startsWith('get-')) sent.push([command, data]);
      const isRejected = rejectedCommands.includes(command);
      yield* call(commandRequestPromise, {
        deviceId: 'hub',
        requestId,
        ...(isRejected ? { error: { code: -5, message: 'No' } } : { data: {} }),
      });
    });
  }
  return { sent, answerCommands };
}

/** Simulates a hub that starts cooks, except on the `silent` probes. */
export function simulateHubStarts(silent: readonly string[] = []) {
  const started: StartCookCommand['data'][] = [];
  const orders: StartCookCommand[] = [];
  function* answerStarts() {
    yield* takeEvery(deviceActionCreators.startCookPromise, (action) =>
      implementPromiseAction(action, function* () {
        const { data } = action.payload;
        started.push(data);
        orders.push(action.payload);
        yield* delay(10);
        if (silent.includes(String(data.probe_address))) throw new Error('Nobody answers');
        return { sessionId: String(data.probe_address) };
      }),
    );
  }
  return { started, orders, answerStarts };
}

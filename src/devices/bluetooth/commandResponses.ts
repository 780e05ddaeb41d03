import { put, type SagaGenerator, select } from 'typed-redux-saga';
import {
  type CommandEntry,
  type CommandService,
  SystemCommandAPIEnum,
  TV12CommandRequest,
} from '@/base/catalogue/hubCommands';
import { isRecord } from '@/base/isRecord';
import { workerLog } from '@/base/log';
import { isRecipeCookOnThisPhone } from '@/devices/cooks/tracking/lifecycle';
import { resendMissingRules, sendRulesAfterStart } from '@/devices/protocol/alertRuleDelivery';
import { asList } from '@/devices/protocol/cloud/fields';
import { compareProbeData } from '@/devices/protocol/compareProbeData';
import type { Fields } from '@/devices/protocol/types';
import { i18n } from '@/i18n/i18n';
import { DEFAULT_LANGUAGE, isSupportedLanguage } from '@/platform/locale';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { pendingAlertRulesSelector } from '@/state/bluetooth/selectors';
import type { BleCommandResponse } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { AlertConditionStatus, SessionId } from '@/state/device/cookReports';
import { deviceLanguageSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { isAirAlertActive } from '@/state/process/readAlertRules';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { showMissedAlert } from './bluetoothAlerts';

interface ReceivedResponse {
  deviceId: string;
  /** The value that was sent with the command. */
  value: Fields;
  response: BleCommandResponse;
}

interface ResponseData {
  deviceId: string;
  value: Fields;
  /** Data of the response. Empty if the hub returned none. */
  records: Fields[];
}

type Handler = (response: ResponseData) => SagaGenerator<void>;

const sendToHub = (deviceId: string, command: string, value: Fields) =>
  put(bluetoothActionCreators.writeCommand({ deviceId, service: 'thermometer', command, values: [value] }));

const reportSession = (deviceId: string, session: Fields) =>
  put(processActionCreators.notify({ deviceId, session }));

type RuleList = 'cooking_state_notifications' | 'session_notifications' | 'session_notification_status';

/** An alert rule. The hub and the app use the same fields. */
interface Rule extends Fields {
  notification_id?: unknown;
}

const isSameRule = (id: unknown) => (rule: Rule) => rule.notification_id === id;

/**
 * Replaces known rules with the hub's version of them. If the first of the hub's rules is unknown, all of them are
 * appended instead.
 */
function mergeRules(known: Rule[], received: Rule[]): Rule[] {
  const isKnown = known.some(isSameRule(received[0]?.notification_id));
  if (!isKnown) return [...known, ...received];
  return known.map((rule) => received.find(isSameRule(rule.notification_id)) ?? rule);
}

/**
 * IDs of the rules in the hub's order, keyed by cook and list. Used to sort the rules, because the phone receives them
 * in a different order.
 */
const ruleOrders = new Map<string, unknown[]>();

/** Sorts rules into the hub's order. Rules that the hub hasn't listed yet are its newest, and come last. */
function sortRules(rules: Rule[], ids: unknown[] = []): Rule[] {
  const placeOf = ({ notification_id: id }: Rule) => (ids.includes(id) ? ids.indexOf(id) : ids.length);
  return [...rules].sort((one, other) => placeOf(one) - placeOf(other));
}

/** Changes one of a cook's lists of rules. If `change` returns undefined, the list stays as it is. */
function* changeRules(
  { deviceId, value }: ResponseData,
  list: RuleList,
  change: (known: Rule[]) => Rule[] | undefined,
): SagaGenerator<void> {
  const sessionId = value.session_id as SessionId | undefined;
  const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
  const rules = change((cook?.[list] ?? []) as Rule[]);
  if (!rules) return;
  const sorted = sortRules(rules, ruleOrders.get(`${sessionId} ${list}`));
  yield* reportSession(deviceId, { session_id: sessionId, [list]: sorted });
}

/** Returns the handlers of the responses to commands for one kind of alert rules. */
const ruleHandlers = (kind: 'cooking-state' | 'session', list: RuleList): Record<string, Handler> => ({
  *[`get-notification-ids/${kind}`]({ deviceId, value, records }) {
    const { session_id } = value;
    const presentIds = records.map(({ notification_id }) => notification_id);
    const sessionId = session_id as SessionId;
    ruleOrders.set(`${sessionId} ${list}`, presentIds);
    yield* resendMissingRules({ deviceId, command: `set-notification/${kind}`, sessionId, presentIds });
    // Remove rules that the hub doesn't have any more. Another phone may have deleted them, or this phone did and never
    // received the confirmation. Keep rules that still have to be sent.
    const pendingIds = Object.values(yield* select(pendingAlertRulesSelector)).map(
      ({ rule }) => rule.notification_id,
    );
    const isPresent = ({ notification_id: id }: Rule) => presentIds.includes(id) || pendingIds.includes(id);
    yield* changeRules({ deviceId, value, records }, list, (known) =>
      known.every(isPresent) ? undefined : known.filter(isPresent),
    );
    for (const { notification_id } of records) {
      yield* sendToHub(deviceId, `get-notification/${kind}`, { notification_id, session_id });
    }
  },
  *[`get-notification/${kind}`](answer) {
    const { deviceId, value, records } = answer;
    const [first] = records;
    if (!first) {
      const isDeletedRule = isSameRule(value.notification_id);
      yield* changeRules(answer, list, (known) =>
        known.some(isDeletedRule) ? known.filter((rule) => !isDeletedRule(rule)) : undefined,
      );
      return;
    }
    yield* changeRules(answer, list, (known) => mergeRules(known, records));
    if (kind !== 'session') return;
    const { notification_id } = first;
    const { session_id } = value;
    yield* sendToHub(deviceId, 'get-session-notification-status', { notification_id, session_id });
  },
  *[`set-notification/${kind}`](answer) {
    const { session_id: _, ...rule } = answer.value;
    yield* changeRules(answer, list, (known) =>
      known.some(isSameRule(rule.notification_id)) ? undefined : [...known, rule],
    );
  },
  *[`update-notification/${kind}`](answer) {
    const { session_id: _, notification_id: id, ...changes } = answer.value;
    const isChanged = isSameRule(id);
    yield* changeRules(answer, list, (known) =>
      known.map((rule) => (isChanged(rule) ? { ...rule, ...changes } : rule)),
    );
  },
  *[`delete-notification/${kind}`](answer) {
    const isDeleted = isSameRule(answer.value.notification_id);
    yield* changeRules(answer, list, (known) => known.filter((rule) => !isDeleted(rule)));
  },
});

const readRegisteredProbes: Handler = function* ({ deviceId }) {
  yield* put(bluetoothActionCreators.read({ deviceId, updates: ['registered_list'] }));
};

/** Handlers of responses, keyed by the name of the command. Responses to other commands don't change the state. */
const handlers: Readonly<Record<string, Handler | undefined>> = {
  'register-probe': readRegisteredProbes,
  'deregister-probe': readRegisteredProbes,
  *'get-probe-attributes'({ deviceId, records: [probeData] }) {
    if (probeData) yield* compareProbeData({ probeData, updateSource: 'bluetooth_read', deviceId });
  },
  *'update-probe'({ value }) {
    const { address } = value;
    if (!address) return;
    yield* put(deviceActionCreators.updateProbe({ probeAddress: String(address), probe: value }));
  },
  *'get-session-attributes'({ deviceId, records: [session] }) {
    if (!session) return;
    yield* reportSession(deviceId, session);
    const { session_id } = session;
    yield* sendToHub(deviceId, 'get-notification-ids/cooking-state', { session_id });
    yield* sendToHub(deviceId, 'get-notification-ids/session', { session_id });
  },
  *'start-session'({ deviceId, value, records: [session] }) {
    const sessionId = (session?.session_id ?? value.session_id) as SessionId;
    yield* sendRulesAfterStart({ deviceId, sessionId, start: value });
    yield* reportSession(deviceId, { ...value, session_id: sessionId });
  },
  *'update-session'({ deviceId, value }) {
    yield* reportSession(deviceId, value);
  },
  *'cancel-session'({ value }) {
    const sessionId = value.session_id as SessionId | undefined;
    // Skip `*`, which stands for all cooks of the hub. The worker that ends them also removes them, one by one.
    if (!sessionId || sessionId === '*') return;
    // Keep the record of a recipe's cook, because the recipe may continue. The worker that ended the cook decides what
    // happens to the record.
    if (isRecipeCookOnThisPhone((yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {}))
      return;
    yield* put(processActionCreators.removeProcess({ sessionId, userIntended: true }));
  },
  *'get-session-notification-status'(answer) {
    const { deviceId, value, records } = answer;
    if (records.length === 0) return;
    const cook = yield* select(uniqueProcessSelector, { processId: value.session_id as SessionId });
    const known = cook?.session_notification_status ?? [];
    yield* changeRules(answer, 'session_notification_status', (rules) => mergeRules(rules, records));
    const knownIds = [cook?.triggered_notification, ...known.filter(isAirAlertActive)].map(
      (status) => status?.notification_id,
    );
    const sessionId = String(value.session_id);
    for (const status of records as AlertConditionStatus[]) {
      const { notification_id } = status;
      // Skip active alerts that the app already knows. They arrived before the app started, or came from the cloud.
      if (isAirAlertActive(status) && knownIds.includes(notification_id)) continue;
      const alert = { deviceId, sessionId, triggeredNotification: { notification_id } };
      yield* showMissedAlert(alert, isAirAlertActive(status));
    }
  },
  ...ruleHandlers('cooking-state', 'cooking_state_notifications'),
  ...ruleHandlers('session', 'session_notifications'),
};

const commandNames = new Map(
  Object.entries<CommandEntry>(TV12CommandRequest.thermometer_command_request).map(
    ([name, { command_id }]) => [command_id, name],
  ),
);

/** Updates probes, cooks and alert rules from a hub's response. Never throws. */
export function* processThermometerCommandResponse({ deviceId, value, response }: ReceivedResponse) {
  const name = commandNames.get(response.commandId) ?? '';
  try {
    yield* handlers[name]?.({ deviceId, value, records: asList(response.data) }) ?? [];
  } catch (error) {
    workerLog.error(`processThermometerCommandResponse ${name} error:`, error);
  }
}

function* storeLanguage(deviceId: string, language: string) {
  yield* put(deviceActionCreators.updateDevice({ deviceId, device: { system: { language } } }));
}

/**
 * Stores the language that a hub uses. If the hub is being set up, changes its language to that of the app. Never
 * throws.
 */
export function* processSystemCommandResponse({ deviceId, value, response }: ReceivedResponse) {
  try {
    if (response.commandId === SystemCommandAPIEnum.GetLanguage) {
      const { language = DEFAULT_LANGUAGE } = (isRecord(response.data) ? response.data : {}) as {
        language?: string;
      };
      yield* storeLanguage(deviceId, language);
      const phoneLanguage = i18n.language;
      if (!value.isSettingLanguage || phoneLanguage === language || !isSupportedLanguage(phoneLanguage))
        return;
      yield* put(
        bluetoothActionCreators.writeCommand({
          deviceId,
          service: 'system',
          command: 'set-language',
          values: [{ language: phoneLanguage }],
        }),
      );
    } else if (response.commandId === SystemCommandAPIEnum.SetLanguage) {
      const language = String(value.language);
      const stored = yield* select(deviceLanguageSelector, { deviceId });
      if (stored !== language && isSupportedLanguage(language)) yield* storeLanguage(deviceId, language);
    }
  } catch (error) {
    workerLog.error('processSystemCommandResponse error:', error);
  }
}

/** Handles the response to a command, once for each value that was sent with it. Never throws. */
export function* handleCommandResponse({
  service,
  ...answered
}: ReceivedResponse & { service: CommandService }) {
  if (service === 'thermometer') yield* processThermometerCommandResponse(answered);
  if (service === 'system') yield* processSystemCommandResponse(answered);
  const { commandId, responseCode } = answered.response;
  workerLog.debug('Command response:', { deviceId: answered.deviceId, service, commandId, responseCode });
}

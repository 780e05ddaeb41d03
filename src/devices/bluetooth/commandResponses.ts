import { put, type SagaGenerator, select } from 'typed-redux-saga';
import {
  type CommandService,
  type CommandType,
  SystemCommandAPIEnum,
  TV12CommandRequest,
} from '@/base/catalogue/hubCommands';
import { isRecord } from '@/base/isRecord';
import { workerLog } from '@/base/log';
import { isLedHere } from '@/devices/cooks/tracking/lifecycle';
import { writeMissingRules, writeRulesOfStart } from '@/devices/protocol/alertRuleDelivery';
import { asList } from '@/devices/protocol/cloud/fields';
import { compareProbeData } from '@/devices/protocol/compareProbeData';
import type { Fields } from '@/devices/protocol/types';
import { i18n } from '@/i18n/i18n';
import { DEFAULT_LANGUAGE, isSupportedLanguage } from '@/platform/locale';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { owedRulesSelector } from '@/state/bluetooth/selectors';
import type { BleCommandResponse } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { NotificationStatus, SessionId } from '@/state/device/cookReports';
import { deviceLanguageSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { isAirWrong } from '@/state/process/readAlertRules';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { tellIfMissed } from './ownAlerts';

interface Answered {
  deviceId: string;
  /** What was sent, as its sender wrote it. */
  value: Fields;
  response: BleCommandResponse;
}

interface Answer {
  deviceId: string;
  value: Fields;
  /** Nothing when the hub gave none. */
  records: Fields[];
}

type Handler = (answer: Answer) => SagaGenerator<void>;

const tellHub = (deviceId: string, command: string, value: Fields) =>
  put(bluetoothActionCreators.writeCommand({ deviceId, service: 'thermometer', command, values: [value] }));

const tellCook = (deviceId: string, session: Fields) =>
  put(processActionCreators.notify({ deviceId, session }));

type RuleList = 'cooking_state_notifications' | 'session_notifications' | 'session_notification_status';

/** An alert rule, as the hub and as the app keep it. */
interface Rule extends Fields {
  notification_id?: unknown;
}

const isSameRule = (id: unknown) => (rule: Rule) => rule.notification_id === id;

/** The hub's rules over the known ones. Only a first that is new adds to them. */
function mergeRules(known: Rule[], answered: Rule[]): Rule[] {
  const isKnown = known.some(isSameRule(answered[0]?.notification_id));
  if (!isKnown) return [...known, ...answered];
  return known.map((rule) => answered.find(isSameRule(rule.notification_id)) ?? rule);
}

/** By cook and list, the ids of the rules as the hub goes through them. The phone learns the rules in another order. */
const orders = new Map<string, unknown[]>();

/** What the hub hasn't named yet was given to it last. */
function sortRules(rules: Rule[], ids: unknown[] = []): Rule[] {
  const placeOf = ({ notification_id: id }: Rule) => (ids.includes(id) ? ids.indexOf(id) : ids.length);
  return [...rules].sort((one, other) => placeOf(one) - placeOf(other));
}

/** Changes one of a cook's lists of rules, unless `change` gives nothing. */
function* changeRules(
  { deviceId, value }: Answer,
  list: RuleList,
  change: (known: Rule[]) => Rule[] | undefined,
): SagaGenerator<void> {
  const sessionId = value.session_id as SessionId | undefined;
  const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
  const rules = change((cook?.[list] ?? []) as Rule[]);
  if (!rules) return;
  const sorted = sortRules(rules, orders.get(`${sessionId} ${list}`));
  yield* tellCook(deviceId, { session_id: sessionId, [list]: sorted });
}

/** What the answers to the commands for one of the two kinds of rules mean. */
const ruleHandlers = (kind: 'cooking-state' | 'session', list: RuleList): Record<string, Handler> => ({
  *[`get-notification-ids/${kind}`]({ deviceId, value, records }) {
    const { session_id } = value;
    const presentIds = records.map(({ notification_id }) => notification_id);
    const sessionId = session_id as SessionId;
    orders.set(`${sessionId} ${list}`, presentIds);
    yield* writeMissingRules({ deviceId, command: `set-notification/${kind}`, sessionId, presentIds });
    // Another phone has taken the others away, or this one did and never heard that it was done.
    const owed = Object.values(yield* select(owedRulesSelector)).map(({ rule }) => rule.notification_id);
    const isThere = ({ notification_id: id }: Rule) => presentIds.includes(id) || owed.includes(id);
    yield* changeRules({ deviceId, value, records }, list, (known) =>
      known.every(isThere) ? undefined : known.filter(isThere),
    );
    for (const { notification_id } of records) {
      yield* tellHub(deviceId, `get-notification/${kind}`, { notification_id, session_id });
    }
  },
  *[`get-notification/${kind}`](answer) {
    const { deviceId, value, records } = answer;
    const [first] = records;
    if (!first) {
      const isGone = isSameRule(value.notification_id);
      yield* changeRules(answer, list, (known) =>
        known.some(isGone) ? known.filter((rule) => !isGone(rule)) : undefined,
      );
      return;
    }
    yield* changeRules(answer, list, (known) => mergeRules(known, records));
    if (kind !== 'session') return;
    const { notification_id } = first;
    const { session_id } = value;
    yield* tellHub(deviceId, 'get-session-notification-status', { notification_id, session_id });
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

/** By the command that the hub has answered; the others change nothing that the app keeps. */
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
    yield* tellCook(deviceId, session);
    const { session_id } = session;
    yield* tellHub(deviceId, 'get-notification-ids/cooking-state', { session_id });
    yield* tellHub(deviceId, 'get-notification-ids/session', { session_id });
  },
  *'start-session'({ deviceId, value, records: [session] }) {
    const sessionId = (session?.session_id ?? value.session_id) as SessionId;
    yield* writeRulesOfStart({ deviceId, sessionId, start: value });
    yield* tellCook(deviceId, { ...value, session_id: sessionId });
  },
  *'update-session'({ deviceId, value }) {
    yield* tellCook(deviceId, value);
  },
  *'cancel-session'({ value }) {
    const sessionId = value.session_id as SessionId | undefined;
    // The worker that ends all cooks of a hub removes them one by one.
    if (!sessionId || sessionId === '*') return;
    // A recipe that goes on needs its record: the worker that has ended the cook for it knows what becomes of that.
    if (isLedHere((yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {})) return;
    yield* put(processActionCreators.removeProcess({ sessionId, userIntended: true }));
  },
  *'get-session-notification-status'(answer) {
    const { deviceId, value, records } = answer;
    if (records.length === 0) return;
    const cook = yield* select(uniqueProcessSelector, { processId: value.session_id as SessionId });
    const known = cook?.session_notification_status ?? [];
    yield* changeRules(answer, 'session_notification_status', (rules) => mergeRules(rules, records));
    const knownIds = [cook?.triggered_notification, ...known.filter(isAirWrong)].map(
      (status) => status?.notification_id,
    );
    const sessionId = String(value.session_id);
    for (const status of records as NotificationStatus[]) {
      const { notification_id } = status;
      // An alert that is known already came before the app's start, or from the cloud.
      if (isAirWrong(status) && knownIds.includes(notification_id)) continue;
      const alert = { deviceId, sessionId, triggeredNotification: { notification_id } };
      yield* tellIfMissed(alert, isAirWrong(status));
    }
  },
  ...ruleHandlers('cooking-state', 'cooking_state_notifications'),
  ...ruleHandlers('session', 'session_notifications'),
};

const commandNames = new Map(
  Object.entries<CommandType>(TV12CommandRequest.thermometer_command_request).map(
    ([name, { command_id }]) => [command_id, name],
  ),
);

/** Keeps the probes, the cooks and their alert rules in step with what a hub has answered. Never fails. */
export function* processThermometerCommandResponse({ deviceId, value, response }: Answered) {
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

/** Keeps the language of a hub, which speaks. While it is being set up it takes the app's. Never fails. */
export function* processSystemCommandResponse({ deviceId, value, response }: Answered) {
  try {
    if (response.commandId === SystemCommandAPIEnum.GetLanguage) {
      const { language = DEFAULT_LANGUAGE } = (isRecord(response.data) ? response.data : {}) as {
        language?: string;
      };
      yield* storeLanguage(deviceId, language);
      const own = i18n.language;
      if (!value.isSettingLanguage || own === language || !isSupportedLanguage(own)) return;
      yield* put(
        bluetoothActionCreators.writeCommand({
          deviceId,
          service: 'system',
          command: 'set-language',
          values: [{ language: own }],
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

/** Once for each value of a command that a hub has carried out. Never fails. */
export function* handleCommandResponse({ service, ...answered }: Answered & { service: CommandService }) {
  if (service === 'thermometer') yield* processThermometerCommandResponse(answered);
  if (service === 'system') yield* processSystemCommandResponse(answered);
  const { commandId, responseCode } = answered.response;
  workerLog.debug('Command response:', { deviceId: answered.deviceId, service, commandId, responseCode });
}

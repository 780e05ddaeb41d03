import { randomUUID } from 'node:crypto';
import { type Command, CommandFailure, checkFields, command, type Fields } from '../appliance.ts';
import { TemperatureRecording } from '../temperatureRecording.ts';
import { checkRule, type Rule, ruleShape } from './alertRules.ts';
import type { Hub } from './hub.ts';
import { HubSession } from './session.ts';

const MAX_PROBES = 8;

const sessionShape = {
  session_id: 'text?',
  probe_address: 'text',
  notification_key: 'text?',
  target_temp: 'number?',
  recipe_id: 'text?',
  guided_id: 'text?',
  auto_cancel: 'boolean?',
  cooking_category: 'number?',
  image: 'text?',
  name: 'text?',
  icon: 'text?',
  estimated_cooking_time: 'number?',
  cooking_state_notifications: 'list?',
  session_notifications: 'list?',
} as const;

const groupsShape = {
  config: 'record?',
  audio: 'record?',
  ota: 'record?',
  sleep_timeout: 'number?',
} as const;

const settingShapes = {
  config: {
    device_name: 'text?',
    dt_update_interval: 'number?',
    language: 'text?',
    shutdown_time: 'number?',
    temp_unit: 'number?',
    weight_unit: 'number?',
  },
  audio: { mute: 'flag?', volume: 'number?' },
  ota: { ota_server_url: 'text?' },
} as const;

const sessionOf = { session_id: 'text' } as const;
const ruleOf = { session_id: 'text', notification_id: 'text' } as const;

/** Returns the rules of a command. Over the cloud they come as a list, over Bluetooth one by one. */
const rulesOf = ({ session_id: _, notifications, ...rule }: Fields): Rule[] =>
  (Array.isArray(notifications) ? notifications : [rule]).map(checkRule);

/** Both kinds of alert rules, by the name that commands use: those for the food, and those for the air around it. */
const ruleKinds = {
  'cooking-state': (session: HubSession) => session.rules,
  session: (session: HubSession) => session.ambientRules,
};

const anyRule = {
  ...ruleShape,
  session_id: 'text',
  notifications: 'list?',
  notification_id: 'text?',
  update: 'record?',
} as const;

const ruleCommands = Object.fromEntries(
  Object.entries(ruleKinds).flatMap(([kind, rules]) => [
    [
      `set-notification/${kind}`,
      command<Hub, typeof anyRule>(anyRule, (hub, data) => {
        const added = rulesOf(data);
        for (const rule of added) rules(hub.findSession(data.session_id)).add(rule);
        hub.requestReport();
      }),
    ],
    [
      `update-notification/${kind}`,
      command<Hub, typeof anyRule>(anyRule, (hub, { session_id, notification_id, update, ...flat }) => {
        rules(hub.findSession(session_id)).change(notification_id ?? '', update ?? flat);
        hub.requestReport();
      }),
    ],
    [
      `delete-notification/${kind}`,
      command<Hub, typeof ruleOf>(ruleOf, (hub, { session_id, notification_id }) => {
        rules(hub.findSession(session_id)).remove(notification_id);
        hub.requestReport();
      }),
    ],
    [
      `get-notification-ids/${kind}`,
      command<Hub, typeof sessionOf>(sessionOf, (hub, { session_id }) => ({
        notifications: rules(hub.findSession(session_id)).rules.map(({ notification_id }) => ({
          notification_id,
        })),
      })),
    ],
    [
      `get-notification/${kind}`,
      command<Hub, typeof ruleOf>(ruleOf, (hub, { session_id, notification_id }) => ({
        notifications: rules(hub.findSession(session_id)).rules.filter(
          (rule) => rule.notification_id === notification_id,
        ),
      })),
    ],
  ]),
);

const probeOf = { address: 'text?', probe_address: 'text?' } as const;

/**
 * The hub's commands, for the cloud and for Bluetooth. Only Bluetooth uses those that read a single probe, cook or
 * rule.
 */
export const hubCommands: Record<string, Command<Hub>> = {
  ...ruleCommands,
  'get-state': command({}, (hub: Hub) => ({
    device_info: hub.hardware,
    system_info: hub.reportSystem(),
    network_info: { ...hub.reception, ip: '192.168.1.23', connected: Number(hub.isConnected) },
    user_info: hub.owner,
    probes: hub.reportProbes(),
    sessions: hub.reportSessions(),
  })),
  'get-state/probes': command({}, (hub: Hub) => ({ probes: hub.reportProbes() })),
  'get-state/sessions': command({}, (hub: Hub) => ({ sessions: hub.reportSessions() })),

  'start-session': command(sessionShape, (hub: Hub, data) => {
    hub.checkTakesCooks();
    const { session_id = randomUUID(), cooking_state_notifications, session_notifications, ...rest } = data;
    const probe = hub.findProbe(data.probe_address);
    if (!probe.isRegistered) throw new CommandFailure('The probe is not registered');
    if (hub.sessions.some((session) => session.probe === probe || session.id === session_id)) {
      throw new CommandFailure('The probe already has a session');
    }
    const session = new HubSession(session_id, probe, rest);
    for (const rule of (cooking_state_notifications ?? []).map(checkRule)) session.rules.add(rule);
    for (const rule of (session_notifications ?? []).map(checkRule)) session.ambientRules.add(rule);
    hub.sessions = [...hub.sessions, session];
    hub.recordings.set(session_id, new TemperatureRecording(probe, hub.now));
    hub.requestReport();
    return { session_id, probe_address: probe.address };
  }),
  'update-session': command(
    { ...sessionShape, session_id: 'text', probe_address: 'text?' } as const,
    (hub: Hub, { session_id, cooking_state_notifications, session_notifications, ...changes }) => {
      const session = hub.findSession(session_id);
      for (const rule of cooking_state_notifications ?? []) {
        const { notification_id, ...update } = checkRule(rule);
        session.rules.change(notification_id, update);
      }
      for (const rule of session_notifications ?? []) {
        const { notification_id, ...update } = checkRule(rule);
        session.ambientRules.change(notification_id, update);
      }
      session.settings = { ...session.settings, ...changes };
      hub.requestReport();
    },
  ),
  'cancel-session': command(sessionOf, (hub: Hub, { session_id }) => {
    hub.endSession(session_id);
  }),
  'end-session': command(sessionOf, (hub: Hub, { session_id }) => {
    hub.endSession(session_id);
  }),
  'get-session-attributes': command(sessionOf, (hub: Hub, { session_id }) =>
    hub.findSession(session_id).report(),
  ),
  'start-notification/cooking-state': command(ruleOf, (hub: Hub, { session_id, notification_id }) => {
    hub.findSession(session_id).rules.start(notification_id);
    hub.requestReport();
  }),
  'get-session-notification-status': command(ruleOf, (hub: Hub, { session_id }) =>
    hub.findSession(session_id).ambientRules.report(),
  ),

  'register-probe': command(probeOf, (hub: Hub, { address, probe_address }) => {
    const probe = hub.findProbe(address ?? probe_address);
    const registered = hub.probes.filter(({ isRegistered }) => isRegistered);
    if (!probe.isRegistered && registered.length >= MAX_PROBES) {
      throw new CommandFailure('The hub has no room for another probe');
    }
    probe.isRegistered = true;
    hub.requestReport();
  }),
  'deregister-probe': command(probeOf, (hub: Hub, { address, probe_address }) => {
    const probe = hub.findProbe(address ?? probe_address);
    if (hub.sessions.some((session) => session.probe === probe)) {
      throw new CommandFailure('The probe has a session');
    }
    probe.isRegistered = false;
    hub.requestReport();
  }),
  'update-probe': command({ ...probeOf, name: 'text' } as const, (hub: Hub, data) => {
    hub.findProbe(data.address ?? data.probe_address).name = data.name;
    hub.requestReport();
  }),
  'get-probe-attributes': command(probeOf, (hub: Hub, { address, probe_address }) => {
    hub.findProbe(address ?? probe_address);
  }),

  'update-system': command(groupsShape, (hub: Hub, { config = {}, audio = {}, ota = {} }) => {
    for (const [name, group] of Object.entries({ config, audio, ota })) {
      checkFields(group, settingShapes[name as keyof typeof settingShapes], `group "${name}"`);
    }
    const { device_name = hub.name, ...settings } = config as { device_name?: string };
    hub.name = device_name;
    hub.config = { ...hub.config, ...settings };
    hub.audio = { ...hub.audio, ...audio };
    hub.ota = { ...hub.ota, ...ota };
    hub.reportIntervalSec = Number(hub.config.dt_update_interval) || hub.reportIntervalSec;
    hub.requestReport();
  }),
  'update-user': command(
    { user_id: 'text?', user_name: 'text?', cognito_id: 'text?', notification_key: 'text?' } as const,
    (hub: Hub, data) => {
      hub.owner = { ...hub.owner, ...data };
      hub.requestReport();
    },
  ),
  'ota-update': command(
    { version: 'text', level: 'text?', description: 'text?' } as const,
    (hub: Hub, data) => {
      hub.updateFirmware(data.version);
    },
  ),
  'factory-reset': command({}, (hub: Hub) => {
    hub.reset();
  }),
};

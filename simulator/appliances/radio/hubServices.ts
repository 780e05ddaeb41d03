import { answerCodes, CommandFailure, type Fields, type Voice } from '../appliance.ts';
import type { Hub } from '../hub/hub.ts';
import { type AttributeGroup, readAttributes, writeAttributes } from './attributes.ts';
import { newerServices, type Parts } from './commonServices.ts';
import { fileService } from './fileReceiver.ts';
import { codeOf, type Request, readRequest, writeAnswer } from './frames.ts';
import { type Characteristic, heldAs, notifying, ownService, type Services } from './gatt.ts';
import { kinds } from './values.ts';

/** By the hub's own number: what the command is called, and of what its answer consists. */
const thermometerCommands: Record<number, readonly [name: string, answers?: AttributeGroup]> = {
  2: ['register-probe', 'probe'],
  3: ['deregister-probe', 'probe'],
  4: ['update-probe'],
  5: ['start-session', 'session'],
  6: ['get-probe-attributes', 'probe'],
  7: ['get-session-attributes', 'session'],
  8: ['update-session'],
  9: ['cancel-session'],
  10: ['end-session'],
  11: ['get-notification-ids/cooking-state', 'rule'],
  12: ['get-notification/cooking-state', 'rule'],
  13: ['set-notification/cooking-state'],
  14: ['start-notification/cooking-state'],
  15: ['update-notification/cooking-state'],
  16: ['delete-notification/cooking-state'],
  17: ['get-notification-ids/session', 'rule'],
  18: ['get-notification/session', 'rule'],
  19: ['set-notification/session'],
  20: ['update-notification/session'],
  21: ['delete-notification/session'],
  22: ['get-session-notification-status', 'rule'],
};

const textCode = (value: unknown) => Buffer.from(String(value ?? ''));

/** What only the radio can ask of the hub's system, by its number; an answer is sent as it is. */
const systemCommands: Record<number, (hub: Hub, payload: Buffer) => Buffer | undefined> = {
  1: (hub) => textCode(hub.make.manifest_version),
  2(hub) {
    hub.reset();
    return undefined;
  },
  3(hub) {
    hub.restart();
    return undefined;
  },
  4(_hub, payload) {
    if (payload.length !== 8) throw new CommandFailure('A time has 8 bytes', answerCodes.invalidFormat);
    return undefined;
  },
  5: () => undefined,
  6(hub, payload) {
    if (!/^[a-z]{2}(-[A-Z]{2})?$/.test(payload.toString())) throw new CommandFailure('That is no language');
    hub.config = { ...hub.config, language: payload.toString() };
    return undefined;
  },
  7(hub) {
    const time = Buffer.alloc(8);
    time.writeBigUInt64LE(BigInt(hub.now() * 1000));
    return time;
  },
  8: () => textCode('UTC'),
  9: (hub) => textCode(hub.config.language),
};

/** A list must fit into one characteristic: the rest of each probe is asked for one by one. */
const listed = ['address', 'is_active', 'registered', 'dock_number', 'battery_level'];

const THERMOMETER = '048A00FF-CD06-4D57-A048-CCD5CB9F8F43';
const thermometer = (id: string) => `048A${id}${THERMOMETER.slice(8)}`;

const eventCharacteristics: Record<string, string> = {
  system: 'F020',
  warning: 'F020',
  session: 'F021',
  'cooking-state': 'F022',
};

/** The answer's records: a list where there can be several. Only the radio answers with the probe in question. */
function recordsOf(hub: Hub, group: AttributeGroup, data: Fields, request: Fields): Fields[] {
  const { notification_id, probe_address } = request;
  if (group === 'probe') return [hub.findProbe(String(probe_address)).report(hub.now())];
  if (group !== 'rule') return [data];
  const { notifications, session_notification_status: statuses = [] } = data as Record<string, Fields[]>;
  return notifications ?? statuses.filter((status) => status.notification_id === notification_id);
}

export function serveHub(parts: Parts<Hub>): { services: Services; hear(voice: Voice): void } {
  const { appliance: hub, notify } = parts;
  const writeAll = (group: AttributeGroup, records: readonly Fields[], names?: readonly string[]) =>
    Buffer.concat(records.map((record) => writeAttributes(group, record, names)));
  const probesWith = (field: 'dock_number' | 'registered') => () =>
    writeAll(
      'probe',
      hub.reportProbes().filter((probe) => probe[field]),
      listed,
    );

  /** `run` answers the data to send along; the hub's mood may refuse, hold back or swallow the command. */
  const commandTaker = (
    answerTo: string,
    carryOut: (request: Request, answer: (code: number, data?: Buffer) => void) => void,
  ): Characteristic => ({
    write(frame) {
      const request = readRequest(frame);
      if (request) carryOut(request, (code, data) => notify(answerTo, writeAnswer(request, code, data)));
    },
  });

  const takeThermometerCommand = commandTaker(thermometer('FFF1'), ({ commandId, payload }, answer) => {
    const [name = 'unknown', group] = thermometerCommands[commandId] ?? [];
    let fields: Fields;
    try {
      fields = readAttributes(payload);
    } catch (error) {
      if (error instanceof CommandFailure) return answer(codeOf(error));
      throw error;
    }
    hub.take(name, fields, ({ code, data = {} }) => {
      const records = group && code === answerCodes.ok ? recordsOf(hub, group, data, fields) : [];
      answer(codeOf({ code }), group && writeAll(group, records));
    });
  });

  const takeSystemCommand = commandTaker(
    '9C6FFFF1-0420-41C1-BD98-7A015C45DC5A',
    ({ commandId, payload }, answer) => {
      let data: Buffer | undefined;
      const run = () => {
        const command = systemCommands[commandId];
        if (!command) throw new CommandFailure('There is no such command', answerCodes.notSupported);
        data = command(hub, payload);
        hub.changed();
        return undefined;
      };
      hub.attend(run, (given) => answer(codeOf(given), data));
    },
  );

  const groups = { mute: 'audio', volume: 'audio', has_new_update: 'ota' } as const;
  const services = {
    ...newerServices(parts, (name) => hub[name in groups ? groups[name as keyof typeof groups] : 'config'], {
      F051: notifying(heldAs(kinds.uint8, () => hub.reportBattery().battery_status)),
      F052: notifying(heldAs(kinds.int16, () => hub.reportBattery().battery_level)),
      FFF0: takeSystemCommand,
      FFF1: { notifies: true },
    }),
    ...ownService(THERMOMETER, {
      F000: { notifies: true },
      F001: { notifies: true },
      F010: notifying({ read: probesWith('dock_number') }),
      F011: { read: probesWith('registered') },
      F014: notifying({
        read: () => writeAll('session', hub.reportSessions(), ['session_id', 'probe_address']),
      }),
      F020: { notifies: true },
      F021: { notifies: true },
      F022: { notifies: true },
      FFF0: takeThermometerCommand,
      FFF1: { notifies: true },
    }),
    ...fileService(hub, notify),
  };

  return {
    services,
    hear(voice) {
      if (voice.type === 'state') {
        for (const probe of hub.reportProbes()) notify(thermometer('F000'), writeAttributes('probe', probe));
        for (const session of hub.reportSessions()) {
          notify(thermometer('F001'), writeAttributes('session', session));
        }
      } else if (voice.type === 'event') {
        const id = eventCharacteristics[voice.name];
        // Rules wouldn't fit into a packet. A phone that wants them asks.
        const short = Object.entries(voice.data).filter(([, value]) => !Array.isArray(value));
        if (id) notify(thermometer(id), kinds.json.write(Object.fromEntries(short)));
      }
    },
  };
}

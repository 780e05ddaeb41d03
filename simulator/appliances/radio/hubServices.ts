import { type ApplianceReport, answerCodes, CommandFailure, type Fields } from '../appliance.ts';
import type { Hub } from '../hub/hub.ts';
import { type AttributeGroup, decodeAttributes, encodeAttributes } from './attributes.ts';
import { createHubAndOvenServices, type ServiceOptions } from './commonServices.ts';
import { fileService } from './fileReceiver.ts';
import { encodeAnswer, type FrameRequest, getErrorCode, readRequest } from './frames.ts';
import {
  type Characteristic,
  createMakerService,
  type GattServices,
  valueCharacteristic,
  withNotifications,
} from './gatt.ts';
import { valueKinds } from './values.ts';

/** Commands by their number in the firmware, with the kind of records in their answer. */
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

/** Commands that only exist over Bluetooth, by their number. What they return is sent as the answer. */
const systemCommands: Record<number, (hub: Hub, payload: Buffer) => Buffer | undefined> = {
  1: (hub) => textCode(hub.hardware.manifest_version),
  2(hub) {
    hub.reset();
    return undefined;
  },
  3(hub) {
    hub.restart();
    return undefined;
  },
  4(_hub, payload) {
    if (payload.length !== 8) throw new CommandFailure('A time must have 8 bytes', answerCodes.invalidFormat);
    return undefined;
  },
  5: () => undefined,
  6(hub, payload) {
    if (!/^[a-z]{2}(-[A-Z]{2})?$/.test(payload.toString()))
      throw new CommandFailure('This is not a language code');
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

/**
 * Fields of the probes in a list. The list must fit into one characteristic, so phones request the other fields for
 * each probe.
 */
const listed = ['address', 'is_active', 'registered', 'dock_number', 'battery_level'];

const THERMOMETER = '048A00FF-CD06-4D57-A048-CCD5CB9F8F43';
const thermometer = (id: string) => `048A${id}${THERMOMETER.slice(8)}`;

const eventCharacteristics: Record<string, string> = {
  system: 'F020',
  warning: 'F020',
  session: 'F021',
  'cooking-state': 'F022',
};

/**
 * Returns the records for the answer to a command. Commands for a probe are answered with that probe's record, unlike
 * over the cloud.
 */
function recordsOf(hub: Hub, group: AttributeGroup, data: Fields, request: Fields): Fields[] {
  const { notification_id, probe_address } = request;
  if (group === 'probe') return [hub.findProbe(String(probe_address)).report(hub.now())];
  if (group !== 'rule') return [data];
  const { notifications, session_notification_status: statuses = [] } = data as Record<string, Fields[]>;
  return notifications ?? statuses.filter((status) => status.notification_id === notification_id);
}

export function createHubServices(parts: ServiceOptions<Hub>): {
  services: GattServices;
  handleReport(report: ApplianceReport): void;
} {
  const { appliance: hub, notify } = parts;
  const writeAll = (group: AttributeGroup, records: readonly Fields[], names?: readonly string[]) =>
    Buffer.concat(records.map((record) => encodeAttributes(group, record, names)));
  const probesWith = (field: 'dock_number' | 'registered') => () =>
    writeAll(
      'probe',
      hub.reportProbes().filter((probe) => probe[field]),
      listed,
    );

  /** Characteristic that receives commands. Their answers are sent through the characteristic `answerTo`. */
  const commandTaker = (
    answerTo: string,
    carryOut: (request: FrameRequest, answer: (code: number, data?: Buffer) => void) => void,
  ): Characteristic => ({
    write(frame) {
      const request = readRequest(frame);
      if (request) carryOut(request, (code, data) => notify(answerTo, encodeAnswer(request, code, data)));
    },
  });

  const takeThermometerCommand = commandTaker(thermometer('FFF1'), ({ commandId, payload }, answer) => {
    const [name = 'unknown', group] = thermometerCommands[commandId] ?? [];
    let fields: Fields;
    try {
      fields = decodeAttributes(payload);
    } catch (error) {
      if (error instanceof CommandFailure) return answer(getErrorCode(error));
      throw error;
    }
    hub.take(name, fields, ({ code, data = {} }) => {
      const records = group && code === answerCodes.ok ? recordsOf(hub, group, data, fields) : [];
      answer(getErrorCode({ code }), group && writeAll(group, records));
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
        hub.requestReport();
        return undefined;
      };
      hub.runAndRespond(run, (response) => answer(getErrorCode(response), data));
    },
  );

  const groups = { mute: 'audio', volume: 'audio', has_new_update: 'ota' } as const;
  const services = {
    ...createHubAndOvenServices(
      parts,
      (name) => hub[name in groups ? groups[name as keyof typeof groups] : 'config'],
      {
        F051: withNotifications(
          valueCharacteristic(valueKinds.uint8, () => hub.reportBattery().battery_status),
        ),
        F052: withNotifications(
          valueCharacteristic(valueKinds.int16, () => hub.reportBattery().battery_level),
        ),
        FFF0: takeSystemCommand,
        FFF1: { notifies: true },
      },
    ),
    ...createMakerService(THERMOMETER, {
      F000: { notifies: true },
      F001: { notifies: true },
      F010: withNotifications({ read: probesWith('dock_number') }),
      F011: { read: probesWith('registered') },
      F014: withNotifications({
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
    handleReport(report) {
      if (report.type === 'state') {
        for (const probe of hub.reportProbes()) notify(thermometer('F000'), encodeAttributes('probe', probe));
        for (const session of hub.reportSessions()) {
          notify(thermometer('F001'), encodeAttributes('session', session));
        }
      } else if (report.type === 'event') {
        const id = eventCharacteristics[report.name];
        // Leave out lists of alert rules, which would be too long for a packet. Phones request them separately.
        const short = Object.entries(report.data).filter(([, value]) => !Array.isArray(value));
        if (id) notify(thermometer(id), valueKinds.json.write(Object.fromEntries(short)));
      }
    },
  };
}

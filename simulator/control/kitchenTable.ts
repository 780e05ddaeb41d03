import { readFile } from 'node:fs/promises';
import {
  type Appliance,
  CommandFailure,
  type Fields,
  type Mishap,
  mishaps,
} from '../appliances/appliance.ts';
import { joinEndingNames } from '../appliances/joinEndings.ts';
import { MAX_SPEED } from '../appliances/kitchen.ts';
import type { Cloud } from '../cloud.ts';
import { type Answer, type Call, html, Refusal, readJson } from '../frame/http.ts';
import { checkShape, type Shaped } from '../frame/shape.ts';
import { accountsOf } from '../identity/accounts.ts';

function show(cloud: Cloud, appliance: Appliance) {
  const { id, kind, name, make, situation, isOn, isOnline, owner } = appliance;
  const account = owner.user_id === undefined ? undefined : accountsOf(cloud).get(owner.user_id);
  const whose = account?.email ?? (owner.user_id ? 'a neighbour' : null);
  const common = {
    id,
    kind,
    name,
    model: make.model_number,
    whose,
    ...situation,
    isOn,
    isOnline,
    hasPhone: cloud.radio.hasPhone(id),
    hasWifi: cloud.radio.of(id)?.station.mode !== '0',
    nextCommand: appliance.nextCommand ?? '',
    nextJoin: appliance.nextJoin ?? '',
    firmware: make.manifest_version,
    nextUpdate: appliance.firmwareStatus === 0 ? '' : 'fails',
  };
  return { ...common, ...appliance.show() };
}

/** What appliances report when a firmware doesn't match its checksum. */
const BROKEN_DOWNLOAD = 768;

const kitchenShape = { speed: 'number?', pass: 'number?' } as const;
const commandShape = { id: 'text', command: 'text', data: 'record?' } as const;
const neighbourShape = { kind: ['hub', 'cooker', 'oven', 'dehydrator'], isUsed: 'boolean?' } as const;
const situationShape = {
  isPluggedIn: 'boolean?',
  isOnWifi: 'boolean?',
  isInRange: 'boolean?',
  refusesPairing: 'boolean?',
  /** Breaks its Bluetooth connection, with the number that Android has for the reason. */
  dropConnection: 'number?',
  /** An empty text lets it work again. */
  nextCommand: [...mishaps, '', undefined],
  nextJoin: [...joinEndingNames, '', undefined],
  /** The version that it has. */
  firmware: 'text?',
  nextUpdate: ['fails', '', undefined],
  /** Its radio for networks, which people switch at the appliance. */
  hasWifi: 'boolean?',
} as const;

/** The members of `body` that the shape names, and the others. */
function split(body: Fields, shape: object) {
  const part = (isNamed: boolean) =>
    Object.fromEntries(Object.entries(body).filter(([name]) => Object.hasOwn(shape, name) === isNamed));
  return [part(true), part(false)] as const;
}

const read = <S extends Parameters<typeof checkShape>[1]>(call: Call, shape: S) =>
  checkShape(readJson(call), shape, 'change') as Shaped<S>;

/** What a person at the kitchen table, or a test in their place, can do. */
export const kitchenOperations: Record<string, (call: Call, cloud: Cloud) => unknown> = {
  'GET /kitchen': (_call, cloud) => ({
    speed: cloud.kitchen.speed,
    phone: cloud.radio.phone,
    appliances: cloud.kitchen.all().map((appliance) => show(cloud, appliance)),
  }),
  'POST /kitchen': (call, cloud) => {
    const { speed, pass } = read(call, kitchenShape);
    if (speed !== undefined) {
      if (!(speed >= 1 && speed <= MAX_SPEED)) {
        throw new Refusal(400, 'BadRequest', `The speed is from 1 to ${MAX_SPEED}`);
      }
      cloud.kitchen.speed = speed;
    }
    if (pass !== undefined) cloud.kitchen.pass(pass);
  },
  'POST /kitchen/appliance': (call, cloud) => {
    const { id, ...changes } = readJson(call) as Fields;
    const appliance = cloud.kitchen.find(String(id));
    const [common, own] = split(changes, situationShape);
    const { nextCommand, nextJoin, hasWifi, dropConnection, firmware, nextUpdate, ...situation } = checkShape(
      common,
      situationShape,
      'change',
    ) as {
      nextCommand?: Mishap | '';
      nextJoin?: (typeof joinEndingNames)[number] | '';
      hasWifi?: boolean;
      dropConnection?: number;
      firmware?: string;
      nextUpdate?: 'fails' | '';
    };
    if (dropConnection !== undefined) cloud.radio.drop(appliance.id, dropConnection);
    if (nextCommand !== undefined) appliance.nextCommand = nextCommand || undefined;
    if (nextJoin !== undefined) appliance.nextJoin = nextJoin || undefined;
    if (firmware !== undefined) cloud.kitchen.setFirmware(appliance, firmware);
    if (nextUpdate !== undefined) appliance.firmwareStatus = nextUpdate ? BROKEN_DOWNLOAD : 0;
    const station = cloud.radio.of(appliance.id)?.station;
    if (hasWifi !== undefined && station) station.mode = hasWifi ? '1' : '0';
    if (Object.keys(situation).length > 0) appliance.place(situation);
    if (Object.keys(own).length > 0) attempt(() => appliance.handle(own));
    return show(cloud, appliance);
  },
  'POST /kitchen/command': (call, cloud) => {
    const { id, command, data = {} } = read(call, commandShape);
    let answered: unknown;
    cloud.kitchen.find(id).take(command, data, (answer) => {
      answered = answer;
    });
    return answered ?? { code: null };
  },
  'POST /kitchen/neighbour': (call, cloud) => {
    const { kind, isUsed } = read(call, neighbourShape);
    return show(cloud, cloud.kitchen.addNeighbour(kind, isUsed));
  },
};

function attempt(change: () => void) {
  try {
    change();
  } catch (error) {
    if (error instanceof CommandFailure) throw new Refusal(400, 'BadRequest', error.message);
    throw error;
  }
}

/** The kitchen table, to be used by hand. */
export async function answerKitchen(_call: Call, path: string): Promise<Answer> {
  if (path !== '/') throw new Refusal(404, 'NotFound', `There is no ${path}`);
  return html(await readFile(new URL('./kitchen.html', import.meta.url), 'utf8'));
}

/*
 * Offers the kitchen to a person or a test as a table of operations by method and path. Each reads
 * JSON from the call, checks it against a shape and works on the simulation's kitchen and radio.
 * Bad input ends in a Refusal, while a successful change to an appliance returns its fresh
 * description from show. For such a change, split separates what this code applies itself from
 * what the appliance has to handle. answerKitchen delivers the page that goes with it.
 */
import {
  type Appliance,
  CommandFailure,
  type Fields,
  type Mishap,
  mishaps,
} from '../appliances/appliance.ts';
import { joinEndingNames } from '../appliances/joinEndings.ts';
import { MAX_SPEED } from '../appliances/kitchen.ts';
import { listNotificationCategories } from '../content/deviceCatalogue.ts';
import { type Answer, type Call, Refusal, readJson } from '../frame/http.ts';
import { checkShape, type Shaped } from '../frame/shape.ts';
import { accountsOf } from '../identity/accounts.ts';
import type { Simulation } from '../simulation.ts';
import { showTable } from './tables.ts';

/**
 * Gathers what the kitchen, the radio and the accounts know about one appliance. The appliance's
 * own show() is spread last, so its values replace common ones with the same name.
 */
function show(simulation: Simulation, appliance: Appliance) {
  const { id, kind, name, make, situation, isOn, isOnline, owner } = appliance;
  const account = owner.user_id === undefined ? undefined : accountsOf(simulation).get(owner.user_id);
  // There are three cases: an account gives its e-mail address, a user id that no account has
  // gives 'a neighbour', and no user id gives null.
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
    hasPhone: simulation.radio.hasPhone(id),
    hasWifi: simulation.radio.of(id)?.station.mode !== '0',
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
/**
 * Names that aren't listed here go to the appliance as its own. Of those listed, the handler picks
 * out eight by name, and the other five, from isPluggedIn to refusesPairing, reach appliance.place
 * together.
 */
const situationShape = {
  isPluggedIn: 'boolean?',
  isOnWifi: 'boolean?',
  hasInternet: 'boolean?',
  isInRange: 'boolean?',
  refusesPairing: 'boolean?',
  /** For so many seconds. */
  powerCut: 'number?',
  /** Somebody resets it to its factory settings, by its display or with a pin. */
  reset: 'boolean?',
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
  // Called once for each half: true keeps the names in the shape, false the rest. No field gets
  // lost, so a misspelled one lands in the second half.
  const part = (isNamed: boolean) =>
    Object.fromEntries(Object.entries(body).filter(([name]) => Object.hasOwn(shape, name) === isNamed));
  return [part(true), part(false)] as const;
}

/**
 * Suits bodies whose fields are all known beforehand. Changes to an appliance are read without it,
 * since their own fields differ from the shape.
 */
const read = <S extends Parameters<typeof checkShape>[1]>(call: Call, shape: S) =>
  checkShape(readJson(call), shape, 'change') as Shaped<S>;

const alertNames = Object.fromEntries(
  listNotificationCategories(false).map((alert) => [alert.notification_category, alert.display_text]),
);

/** What a person at the kitchen table, or a test in their place, can do. */
export const kitchenOperations: Record<string, (call: Call, simulation: Simulation) => unknown> = {
  'GET /kitchen': (_call, simulation) => ({
    appUrl: simulation.appUrl,
    speed: simulation.kitchen.speed,
    alertNames,
    phone: simulation.radio.phone,
    appliances: simulation.kitchen.all().map((appliance) => show(simulation, appliance)),
  }),
  'POST /kitchen': (call, simulation) => {
    // Both fields are optional, and a body with neither changes nothing.
    const { speed, pass } = read(call, kitchenShape);
    if (speed !== undefined) {
      // The limits themselves are valid. Because the condition is negated, NaN would be refused as
      // well.
      if (!(speed >= 1 && speed <= MAX_SPEED)) {
        throw new Refusal(400, 'BadRequest', `The speed is from 1 to ${MAX_SPEED}`);
      }
      simulation.kitchen.speed = speed;
    }
    if (pass !== undefined) simulation.kitchen.pass(pass);
  },
  'POST /kitchen/appliance': (call, simulation) => {
    const { id, ...changes } = readJson(call) as Fields;
    // String() turns a missing id into the text 'undefined', so that find always gets a text.
    const appliance = simulation.kitchen.find(String(id));
    const [common, own] = split(changes, situationShape);
    const {
      nextCommand,
      nextJoin,
      hasWifi,
      dropConnection,
      powerCut,
      reset,
      firmware,
      nextUpdate,
      ...situation
    } = checkShape(common, situationShape, 'change') as {
      reset?: boolean;
      nextCommand?: Mishap | '';
      nextJoin?: (typeof joinEndingNames)[number] | '';
      hasWifi?: boolean;
      dropConnection?: number;
      powerCut?: number;
      firmware?: string;
      nextUpdate?: 'fails' | '';
    };
    if (dropConnection !== undefined) simulation.radio.drop(appliance.id, dropConnection);
    if (powerCut !== undefined) appliance.cutPower(powerCut);
    // A reset of false does nothing, unlike the fields compared with undefined, where 0 or an
    // empty text has a meaning.
    if (reset) appliance.reset();
    // 'nextCommand: ""' takes back a planned mishap; show then reports it as an empty text again.
    if (nextCommand !== undefined) appliance.nextCommand = nextCommand || undefined;
    if (nextJoin !== undefined) appliance.nextJoin = nextJoin || undefined;
    if (firmware !== undefined) simulation.kitchen.setFirmware(appliance, firmware);
    if (nextUpdate !== undefined) appliance.firmwareStatus = nextUpdate ? BROKEN_DOWNLOAD : 0;
    // Looked up only after the reset and the firmware change, so that the switch acts on the
    // station that the radio has now.
    const station = simulation.radio.of(appliance.id)?.station;
    if (hasWifi !== undefined && station) station.mode = hasWifi ? '1' : '0';
    // Skipped when nothing is left, so that a request for a power cut alone doesn't also call
    // place.
    if (Object.keys(situation).length > 0) appliance.place(situation);
    if (Object.keys(own).length > 0) attempt(() => appliance.handle(own));
    // Described after all steps, so the caller sees the result without a second request.
    return show(simulation, appliance);
  },
  'POST /kitchen/command': (call, simulation) => {
    const { id, command, data = {} } = read(call, commandShape);
    // Filled by the callback while take runs. An answer that comes later can't reach this call,
    // which has then returned { code: null }.
    let answered: unknown;
    simulation.kitchen.find(id).take(command, data, (answer) => {
      answered = answer;
    });
    return answered ?? { code: null };
  },
  'POST /kitchen/neighbour': (call, simulation) => {
    const { kind, isUsed } = read(call, neighbourShape);
    return show(simulation, simulation.kitchen.addNeighbour(kind, isUsed));
  },
};

function attempt(change: () => void) {
  try {
    change();
  } catch (error) {
    // The appliance's message is kept, so that the caller learns why it refused the change.
    if (error instanceof CommandFailure) throw new Refusal(400, 'BadRequest', error.message);
    throw error;
  }
}

/** The kitchen table, to be used by hand. */
export async function answerKitchen(_call: Call, path: string): Promise<Answer> {
  // The page has no paths below it; anything but '/' is a 404.
  if (path !== '/') throw new Refusal(404, 'NotFound', `There is no ${path}`);
  return showTable('kitchen');
}

/*
 * Holds the requests that show and change the simulated kitchen: its speed and time, the state of
 * an appliance, commands to it, and new appliances of neighbours. A change to an appliance is
 * split into fields common to all kinds, which are checked and applied here, and fields of its
 * own, which the appliance handles. The answer is the appliance as show describes it after the
 * change. answerKitchen serves the page for doing the same by hand.
 */
import {
  type Appliance,
  CommandFailure,
  type CommandFault,
  commandFaults,
  type Fields,
} from '../appliances/appliance.ts';
import { MAX_SPEED } from '../appliances/kitchen.ts';
import { wifiJoinOutcomeNames } from '../appliances/wifiJoinOutcomes.ts';
import { listNotificationCategories } from '../content/deviceCatalogue.ts';
import { HttpError, type HttpRequest, type HttpResponse, readJsonBody } from '../frame/http.ts';
import { checkShape, type ShapedData } from '../frame/shape.ts';
import { accountsOf } from '../identity/accounts.ts';
import type { Simulation } from '../simulation.ts';
import { renderControlPage } from './controlPages.ts';

/**
 * Flattens an appliance into one object for the page. The owner is the account's e-mail address,
 * 'a neighbour' for a user id without an account, or null if nobody owns it. Fields from the
 * appliance's own show() come last and win over common ones of the same name.
 */
function show(simulation: Simulation, appliance: Appliance) {
  const { id, kind, name, hardware, connectivity, isOn, isOnline } = appliance;
  const { user_id } = appliance.owner;
  const account = user_id === undefined ? undefined : accountsOf(simulation).get(user_id);
  const common = {
    id,
    kind,
    name,
    model: hardware.model_number,
    owner: account?.email ?? (user_id ? 'a neighbour' : null),
    ...connectivity,
    isOn,
    isOnline,
    hasPhone: simulation.radio.hasPhone(id),
    hasWifi: simulation.radio.findByAppliance(id)?.station.mode !== '0',
    nextCommand: appliance.nextCommand ?? '',
    nextJoin: appliance.nextJoin ?? '',
    firmware: hardware.manifest_version,
    nextUpdate: appliance.firmwareStatus === 0 ? '' : 'fails',
  };
  return { ...common, ...appliance.show() };
}

/** Error code of appliances for a firmware with a wrong checksum. */
const BROKEN_DOWNLOAD = 768;

const kitchenShape = { speed: 'number?', pass: 'number?' } as const;
const commandShape = { id: 'text', command: 'text', data: 'record?' } as const;
const neighbourShape = { kind: ['hub', 'cooker', 'oven', 'dehydrator'], isUsed: 'boolean?' } as const;
/**
 * This list also decides what split treats as common. A new field that isn't about connectivity
 * has to be taken out by name in 'POST /kitchen/appliance' as well, or it ends up in
 * setConnectivity.
 */
const situationShape = {
  isPluggedIn: 'boolean?',
  isOnWifi: 'boolean?',
  hasInternet: 'boolean?',
  isInRange: 'boolean?',
  refusesPairing: 'boolean?',
  /** Duration of a power cut in seconds. */
  powerCut: 'number?',
  /** Resets the appliance to its factory settings, as by a button on it. */
  reset: 'boolean?',
  /** Ends the appliance's Bluetooth connection, with this code as the reason. The codes are Android's. */
  dropConnection: 'number?',
  /** An empty text cancels a planned fault. */
  nextCommand: [...commandFaults, '', undefined],
  nextJoin: [...wifiJoinOutcomeNames, '', undefined],
  /** Sets the current firmware version. */
  firmware: 'text?',
  nextUpdate: ['fails', '', undefined],
  /** Whether the appliance's Wi-Fi is switched on. */
  hasWifi: 'boolean?',
} as const;

/** Splits the body into the fields of the shape and all others. */
function split(body: Fields, shape: object) {
  // { powerCut: 5, food: 'steak' } becomes [{ powerCut: 5 }, { food: 'steak' }]. Object.hasOwn
  // keeps inherited names such as 'toString' from counting as part of the shape.
  const part = (isNamed: boolean) =>
    Object.fromEntries(Object.entries(body).filter(([name]) => Object.hasOwn(shape, name) === isNamed));
  return [part(true), part(false)] as const;
}

const read = <S extends Parameters<typeof checkShape>[1]>(request: HttpRequest, shape: S) =>
  checkShape(readJsonBody(request), shape, 'change') as ShapedData<S>;

/**
 * Built once when the module loads. If a category appears twice, the later text wins.
 */
const alertNames = Object.fromEntries(
  listNotificationCategories(false).map((alert) => [alert.notification_category, alert.display_text]),
);

/** Requests by which the kitchen page and tests control the kitchen. */
export const kitchenOperations: Record<string, (request: HttpRequest, simulation: Simulation) => unknown> = {
  'GET /kitchen': (_request, simulation) => ({
    appUrl: simulation.appUrl,
    speed: simulation.kitchen.speed,
    alertNames,
    phone: simulation.radio.phone,
    appliances: simulation.kitchen.all().map((appliance) => show(simulation, appliance)),
  }),
  'POST /kitchen': (request, simulation) => {
    const { speed, pass } = read(request, kitchenShape);
    if (speed !== undefined) {
      // Both ends are allowed. A refused speed ends the request before any time passes.
      if (!(speed >= 1 && speed <= MAX_SPEED)) {
        throw new HttpError(400, 'BadRequest', `The speed must be from 1 to ${MAX_SPEED}`);
      }
      simulation.kitchen.speed = speed;
    }
    // Comes after the speed, so that { speed: 60, pass: 10 } passes the time with the new speed
    // already set.
    if (pass !== undefined) simulation.kitchen.pass(pass);
  },
  'POST /kitchen/appliance': (request, simulation) => {
    // The id is taken out first; otherwise it would count as one of the appliance's own fields and
    // be passed to handle. The body isn't checked as a whole, because those own fields aren't
    // known here.
    const { id, ...changes } = readJsonBody(request) as Fields;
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
      nextCommand?: CommandFault | '';
      nextJoin?: (typeof wifiJoinOutcomeNames)[number] | '';
      hasWifi?: boolean;
      dropConnection?: number;
      powerCut?: number;
      firmware?: string;
      nextUpdate?: 'fails' | '';
    };
    // Compared with undefined because 0 is a number that a caller may send as the reason.
    if (dropConnection !== undefined) simulation.radio.drop(appliance.id, dropConnection);
    if (powerCut !== undefined) appliance.cutPower(powerCut);
    if (reset) appliance.reset();
    // An empty text becomes undefined, which clears the plan, while a missing field leaves it as
    // it is.
    if (nextCommand !== undefined) appliance.nextCommand = nextCommand || undefined;
    if (nextJoin !== undefined) appliance.nextJoin = nextJoin || undefined;
    if (firmware !== undefined) simulation.kitchen.setFirmware(appliance, firmware);
    // 'fails' sets the status to 768 and an empty text sets it back to 0. In show, any status but
    // 0 appears as 'fails'.
    if (nextUpdate !== undefined) appliance.firmwareStatus = nextUpdate ? BROKEN_DOWNLOAD : 0;
    const station = simulation.radio.findByAppliance(appliance.id)?.station;
    // The mode is a text, not a number. Without a station for the appliance, the field has no
    // effect.
    if (hasWifi !== undefined && station) station.mode = hasWifi ? '1' : '0';
    if (Object.keys(situation).length > 0) appliance.setConnectivity(situation);
    // Runs last, so the common changes above are already in force if the appliance refuses its own
    // fields.
    if (Object.keys(own).length > 0) attempt(() => appliance.handle(own));
    return show(simulation, appliance);
  },
  'POST /kitchen/command': (request, simulation) => {
    const { id, command, data = {} } = read(request, commandShape);
    let response: unknown;
    // The answer counts only if the appliance gives it before take returns. Otherwise the caller
    // gets a code of null.
    simulation.kitchen.find(id).take(command, data, (answer) => {
      response = answer;
    });
    return response ?? { code: null };
  },
  'POST /kitchen/neighbour': (request, simulation) => {
    const { kind, isUsed } = read(request, neighbourShape);
    return show(simulation, simulation.kitchen.addNeighbour(kind, isUsed));
  },
};

/**
 * Only a CommandFailure is the caller's mistake and becomes a 400; other errors pass through.
 */
function attempt(change: () => void) {
  try {
    change();
  } catch (error) {
    if (error instanceof CommandFailure) throw new HttpError(400, 'BadRequest', error.message);
    throw error;
  }
}

export async function answerKitchen(_request: HttpRequest, path: string): Promise<HttpResponse> {
  if (path !== '/') throw new HttpError(404, 'NotFound', `There is no ${path}`);
  return renderControlPage('kitchen');
}

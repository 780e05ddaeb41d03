import { ROOM_TEMPERATURE } from '../../../simulator/appliances/heat';
import type { Dice } from './dice';
import type { Home } from './homeSimulation';
import type { SharedAppliance } from './sharedAppliance';

/** Ends a fault. If the recovery takes longer, returns how long, and what to do after that. */
type EndFault = (() => void) | (() => Recovery);
interface Recovery {
  afterMs: number;
  onRecovered?: () => void;
}
/** Causes a fault. Returns a function that ends it. Undefined if the fault ends by itself. */
type Fault = (
  home: Home,
  dice: Dice,
  sharedAppliances: readonly SharedAppliance[],
) => EndFault | Promise<EndFault> | Promise<void> | undefined | void;

/**
 * Duration of the last part of a fault, in ms: a hub is back in range, but the phone is still locked. That is enough
 * time for alerts to arrive and for the phone to find the hub again.
 */
const LOCKED_MS = 180_000;

/** Error code of a cooker that can't continue. */
const HARDWARE_FAILURE = 8;

/** Returns a cooker that is heating or cooking. Undefined if there is none. */
function findBusyCooker({ cookers }: Home, dice: Dice) {
  const busyCookers = cookers.filter(({ state }) =>
    ['preheating', 'buildPressure', 'cooking'].includes(state),
  );
  return busyCookers.length > 0 ? dice.pick(busyCookers) : undefined;
}

export const appliances = ({ hubs, ovens, cookers }: Home) => [...hubs, ...ovens, ...cookers];

const faults: Record<string, Fault> = {
  'sockets close': ({ cloud }) => cloud.broker.disconnect(),
  'the connection breaks again and again': ({ cloud, reopenApp }) => {
    const timer = setInterval(() => cloud.broker.disconnect(), 2500);
    return () => {
      clearInterval(timer);
      reopenApp();
    };
  },
  'the cloud dislikes an appliance': (home, dice) => {
    home.cloud.broker.blockedAppliances = [dice.pick(appliances(home)).id];
    return () => {
      home.cloud.broker.blockedAppliances = [];
      home.reopenApp();
    };
  },
  'a line goes dead': ({ connections }) => {
    for (const connection of connections) connection.state = 'dead';
  },
  'the broker lets nobody in': ({ cloud }) => {
    cloud.broker.mode = 'refusing';
    cloud.broker.disconnect();
    return () => {
      cloud.broker.mode = 'working';
    };
  },
  'the broker carries nothing': ({ cloud }) => {
    cloud.broker.mode = 'silent';
    return () => {
      cloud.broker.mode = 'working';
    };
  },
  'the next command meets a mishap': (home, dice) => {
    dice.pick(appliances(home)).nextCommand = dice.pick(['late', 'twice', 'ignored', 'refused']);
  },
  'a change of a cook is refused once': ({ hubs }, dice) => {
    const hub = dice.pick(hubs);
    const commands = ['set-notification', 'update-notification', 'start-notification', 'update-session'];
    const refusedCommand = dice.pick([...commands, 'cancel-session']);
    const { take } = hub;
    const stopRefusing = () => {
      hub.take = take;
    };
    hub.take = (name, data, answer) => {
      if (name.startsWith(refusedCommand)) {
        stopRefusing();
        hub.nextCommand = 'refused';
      }
      take.call(hub, name, data, answer);
    };
    return stopRefusing;
  },
  'a Bluetooth connection breaks': ({ cloud, hubs }, dice) => {
    cloud.radio.drop(dice.pick(hubs).id, dice.pick([8, 19]));
  },
  'a hub is out of reach': ({ hubs }, dice) => {
    const hub = dice.pick(hubs);
    hub.setConnectivity({ isInRange: false });
    return () => hub.setConnectivity({ isInRange: true });
  },
  'a hub is lost, and then the phone is locked': ({ hubs, lock }, dice) => {
    const hub = dice.pick(hubs);
    hub.setConnectivity({ isInRange: false, isOnWifi: false });
    const unlock = lock();
    const returnToRange = () => hub.setConnectivity({ isInRange: true });
    // Bring the hub back into range after a while. It still has no Wi-Fi, so only the phone can report its alerts.
    const timer = setTimeout(returnToRange, 1000 * dice.between(10, 300));
    return () => {
      clearTimeout(timer);
      returnToRange();
      const reconnectAndUnlock = () => {
        hub.setConnectivity({ isOnWifi: true });
        unlock();
      };
      return { afterMs: LOCKED_MS, onRecovered: reconnectAndUnlock };
    };
  },
  'a probe has a fault': ({ hubs }, dice) => {
    const hub = dice.pick(hubs);
    const { address } = dice.pick(hub.probes);
    hub.handle({ probe: address, fault: dice.pick(['lost', 'sensor', 'overheat']) });
    return () => hub.handle({ probe: address, fault: '' });
  },
  'an appliance loses the Wi-Fi': (home, dice) => {
    const appliance = dice.pick(appliances(home));
    appliance.setConnectivity({ isOnWifi: false });
    return () => appliance.setConnectivity({ isOnWifi: true });
  },
  'the Wi-Fi of an appliance has lost the internet': (home, dice) => {
    const appliance = dice.pick(appliances(home));
    appliance.setConnectivity({ hasInternet: false });
    return () => appliance.setConnectivity({ hasInternet: true });
  },
  'an appliance has no power': (home, dice) => {
    const appliance = dice.pick(appliances(home));
    const seconds = dice.between(5, 120);
    const powerReturnsAt = home.now() + seconds * 1000;
    appliance.cutPower(seconds);
    // Let the appliance cool down, as after hours without power.
    if (appliance.kind === 'oven') appliance.cavity = ROOM_TEMPERATURE;
    else if (appliance.kind !== 'hub') appliance.temperature = ROOM_TEMPERATURE;
    return () => ({ afterMs: powerReturnsAt - home.now() });
  },
  'an appliance starts anew': (home, dice) => dice.pick(appliances(home)).restart(),
  'the phone has no network': ({ loseNetwork }) => loseNetwork(),
  'Bluetooth is switched off': ({ cloud }) => {
    cloud.radio.change({ adapter: 'off' });
    return () => cloud.radio.change({ adapter: 'on' });
  },
  'an oven stops by itself': ({ ovens }, dice) => {
    const oven = dice.pick(ovens);
    const ending = dice.pick(['heater', 'doorOpen', 'overheat']);
    if (oven.cook && !['start', 'terminated'].includes(oven.cook.stage)) oven.handle({ ending });
  },
  'somebody leaves an oven open': ({ ovens }, dice) => {
    const oven = dice.pick(ovens);
    oven.handle({ door: 'open' });
    return () => oven.handle({ door: 'closed' });
  },
  'somebody lets a pot stand for a while': (home, dice) => {
    const cooker = findBusyCooker(home, dice);
    if (!cooker) return;
    const { cook } = cooker;
    cooker.handle({ press: 'start' });
    return () => {
      if (cooker.state === 'stop' && cooker.cook.session_id === cook.session_id) {
        cooker.handle({ press: 'start' });
      }
    };
  },
  'a pot stops by itself': (home, dice) => {
    const cooker = findBusyCooker(home, dice);
    if (!cooker) return;
    cooker.handle({ error: HARDWARE_FAILURE });
    return () => cooker.handle({ error: 0 });
  },
  'a friend lends an appliance no longer': (_home, dice, sharedAppliances) => {
    const sharedAppliance = dice.pick(sharedAppliances);
    sharedAppliance.end();
    return sharedAppliance.shareAgain;
  },
  'a service fails': ({ cloud }, dice) => {
    const path = dice.pick(['/auth', '/devices', '/users', '/cognito-identity.amazonaws.com']);
    const effect = dice.pick([
      { status: 401 },
      { status: 500 },
      { delayMs: 8000 },
      { silence: 'hang' } as const,
      { silence: 'lose' } as const,
    ]);
    cloud.switches.add({ path, times: dice.between(1, 3), ...effect });
  },
  'the phone closes the app': ({ restart }, dice) => restart(dice.between(1, 120)),
  'the phone goes out while it stores': ({ restart }, dice) =>
    restart(dice.between(1, 120), { isSudden: true }),
  "the phone's clock is wrong": async ({ setClock, reopenApp, pass }, dice) => {
    setClock(dice.pick([-3600, -400, 400, 3600]) * 1000);
    // Let the app notice the wrong time before it is corrected.
    await pass(1);
    return () => {
      setClock(0);
      reopenApp();
    };
  },
  'the logins run out': ({ expireLogins }) => expireLogins(),
  'the phone sleeps': ({ sleep }, dice) =>
    sleep(dice.happens(0.2) ? dice.between(60, 900) : dice.between(2, 40)),
};

/** Causes random faults, and ends them after a while. */
export function createFaultInjector(home: Home, dice: Dice, sharedAppliances: readonly SharedAppliance[]) {
  const { now } = home;
  const pending: { name: string; at: number; endFault: EndFault }[] = [];
  // Recoveries that take longer than their fault. They use the real time, because the phone's timers stop while it
  // sleeps.
  let slowRecoveries: (Pick<Recovery, 'onRecovered'> & { at: number })[] = [];
  let count = 0;

  function endFaults(isDue: (at: number) => boolean) {
    for (const [index, { at, endFault: end }] of [...pending.entries()].reverse()) {
      if (!isDue(at)) continue;
      pending.splice(index, 1);
      const recovery = end();
      if (recovery) slowRecoveries.push({ at: now() + recovery.afterMs, onRecovered: recovery.onRecovered });
    }
  }

  return {
    count: () => count,
    /** Whether all faults are over, including those that take longer to recover. */
    isOver: () => slowRecoveries.length === 0,
    /** Causes a random fault. It lasts `longestSec` at most, apart from its recovery. */
    async startFault(longestSec: number) {
      const name = dice.pick(Object.keys(faults));
      if (pending.some((fault) => fault.name === name)) return;
      count += 1;
      console.log(`Fault: ${name}`);
      const end = await faults[name]?.(home, dice, sharedAppliances);
      if (end) pending.push({ name, at: now() + 1000 * dice.between(2, longestSec), endFault: end });
    },
    endDueFaults() {
      endFaults((at) => at <= now());
      const dueRecoveries = slowRecoveries.filter(({ at }) => at <= now());
      slowRecoveries = slowRecoveries.filter((one) => !dueRecoveries.includes(one));
      for (const recovery of dueRecoveries) recovery.onRecovered?.();
    },
    endAllFaults() {
      endFaults(() => true);
      home.cloud.switches.clear();
      sharedAppliances[0]?.syncWithApp();
      for (const appliance of appliances(home)) appliance.nextCommand = undefined;
    },
  };
}

import { ROOM } from '../../../simulator/appliances/heat';
import type { Dice } from './dice';
import type { Home } from './home';
import type { Loan } from './loan';

/** Makes a fault right again, or says after which time it is, and what is still to be done then. */
type Mend = (() => void) | (() => Rest);
interface Rest {
  afterMs: number;
  mend?: () => void;
}
/** Something that goes wrong. Answers how it becomes right again, when it doesn't do so by itself. */
type Fault = (
  home: Home,
  dice: Dice,
  loans: readonly Loan[],
) => Mend | Promise<Mend> | Promise<void> | undefined | void;

/** Long enough for alerts to come, and for the hub to be found again. */
const LOCKED_MS = 180_000;

/** What a pot says that can't cook on. */
const HARDWARE_FAILURE = 8;

/** A pot that heats or cooks, if there is one. */
function findBusyPot({ cookers }: Home, dice: Dice) {
  const busy = cookers.filter(({ state }) => ['preheating', 'buildPressure', 'cooking'].includes(state));
  return busy.length > 0 ? dice.pick(busy) : undefined;
}

export const appliances = ({ hubs, ovens, cookers }: Home) => [...hubs, ...ovens, ...cookers];

const faults: Record<string, Fault> = {
  'sockets close': ({ cloud }) => cloud.broker.disconnect(),
  'the connection breaks again and again': ({ cloud, lookAtPhone }) => {
    const timer = setInterval(() => cloud.broker.disconnect(), 2500);
    return () => {
      clearInterval(timer);
      lookAtPhone();
    };
  },
  'the cloud dislikes an appliance': (home, dice) => {
    home.cloud.broker.breakingAppliances = [dice.pick(appliances(home)).id];
    return () => {
      home.cloud.broker.breakingAppliances = [];
      home.lookAtPhone();
    };
  },
  'a line goes dead': ({ lines }) => {
    for (const line of lines) line.state = 'dead';
  },
  'the broker lets nobody in': ({ cloud }) => {
    cloud.broker.mood = 'refusing';
    cloud.broker.disconnect();
    return () => {
      cloud.broker.mood = 'working';
    };
  },
  'the broker carries nothing': ({ cloud }) => {
    cloud.broker.mood = 'silent';
    return () => {
      cloud.broker.mood = 'working';
    };
  },
  'the next command meets a mishap': (home, dice) => {
    dice.pick(appliances(home)).nextCommand = dice.pick(['late', 'twice', 'ignored', 'refused']);
  },
  'a change of a cook is refused once': ({ hubs }, dice) => {
    const hub = dice.pick(hubs);
    const orders = ['set-notification', 'update-notification', 'start-notification', 'update-session'];
    const refused = dice.pick([...orders, 'cancel-session']);
    const { take } = hub;
    const listen = () => {
      hub.take = take;
    };
    hub.take = (name, data, answer) => {
      if (name.startsWith(refused)) {
        listen();
        hub.nextCommand = 'refused';
      }
      take.call(hub, name, data, answer);
    };
    return listen;
  },
  'a Bluetooth connection breaks': ({ cloud, hubs }, dice) => {
    cloud.radio.drop(dice.pick(hubs).id, dice.pick([8, 19]));
  },
  'a hub is out of reach': ({ hubs }, dice) => {
    const hub = dice.pick(hubs);
    hub.place({ isInRange: false });
    return () => hub.place({ isInRange: true });
  },
  'a hub is lost, and then the phone is locked': ({ hubs, lock }, dice) => {
    const hub = dice.pick(hubs);
    hub.place({ isInRange: false, isOnWifi: false });
    const unlock = lock();
    const comeBack = () => hub.place({ isInRange: true });
    // From then on the phone alone can tell of its alerts.
    const timer = setTimeout(comeBack, 1000 * dice.between(10, 300));
    return () => {
      clearTimeout(timer);
      comeBack();
      const mend = () => {
        hub.place({ isOnWifi: true });
        unlock();
      };
      return { afterMs: LOCKED_MS, mend };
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
    appliance.place({ isOnWifi: false });
    return () => appliance.place({ isOnWifi: true });
  },
  'the Wi-Fi of an appliance has lost the internet': (home, dice) => {
    const appliance = dice.pick(appliances(home));
    appliance.place({ hasInternet: false });
    return () => appliance.place({ hasInternet: true });
  },
  'an appliance has no power': (home, dice) => {
    const appliance = dice.pick(appliances(home));
    const seconds = dice.between(5, 120);
    const backAt = home.now() + seconds * 1000;
    appliance.cutPower(seconds);
    // As after hours in which nobody was at home.
    if (appliance.kind === 'oven') appliance.cavity = ROOM;
    else if (appliance.kind !== 'hub') appliance.temperature = ROOM;
    return () => ({ afterMs: backAt - home.now() });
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
    const cooker = findBusyPot(home, dice);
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
    const cooker = findBusyPot(home, dice);
    if (!cooker) return;
    cooker.handle({ error: HARDWARE_FAILURE });
    return () => cooker.handle({ error: 0 });
  },
  'a friend lends an appliance no longer': (_home, dice, loans) => {
    const loan = dice.pick(loans);
    loan.end();
    return loan.renew;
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
  "the phone's clock is wrong": async ({ setClock, lookAtPhone, pass }, dice) => {
    setClock(dice.pick([-3600, -400, 400, 3600]) * 1000);
    // Nobody puts it right so quickly that the app sees nothing of it.
    await pass(1);
    return () => {
      setClock(0);
      lookAtPhone();
    };
  },
  'the logins run out': ({ expireLogins }) => expireLogins(),
  'the phone sleeps': ({ sleep }, dice) =>
    sleep(dice.happens(0.2) ? dice.between(60, 900) : dice.between(2, 40)),
};

/** Lets things go wrong, and right again after a while. */
export function createTrouble(home: Home, dice: Dice, loans: readonly Loan[]) {
  const { now } = home;
  const pending: { what: string; at: number; mend: Mend }[] = [];
  // By the kitchen's clock: the phone's timers stand still while it sleeps.
  let late: (Pick<Rest, 'mend'> & { at: number })[] = [];
  let count = 0;

  function mend(isDue: (at: number) => boolean) {
    for (const [index, { at, mend: right }] of [...pending.entries()].reverse()) {
      if (!isDue(at)) continue;
      pending.splice(index, 1);
      const rest = right();
      if (rest) late.push({ at: now() + rest.afterMs, mend: rest.mend });
    }
  }

  return {
    count: () => count,
    /** Whether all is right again, also what takes its time. */
    isOver: () => late.length === 0,
    /** Whatever doesn't become right by itself does so after a part of `longestSec`. */
    async make(longestSec: number) {
      const what = dice.pick(Object.keys(faults));
      if (pending.some((fault) => fault.what === what)) return;
      count += 1;
      console.log(`Fault: ${what}`);
      const right = await faults[what]?.(home, dice, loans);
      if (right) pending.push({ what, at: now() + 1000 * dice.between(2, longestSec), mend: right });
    },
    mendDue() {
      mend((at) => at <= now());
      const due = late.filter(({ at }) => at <= now());
      late = late.filter((one) => !due.includes(one));
      for (const rest of due) rest.mend?.();
    },
    mendAll() {
      mend(() => true);
      home.cloud.switches.clear();
      loans[0]?.tell();
      for (const appliance of appliances(home)) appliance.nextCommand = undefined;
    },
  };
}

import type { Dice } from './dice';
import { judgeDinners, type Need } from './dinnerVerdict';
import { dishes } from './dishes';
import { openHome } from './home';
import { type Host, inviteHost, type Stove } from './host';
import type { Logbook } from './logbook';
import { keepMessages } from './messages';
import { followNeeds } from './needs';

const DINNERS = 5;
/** Where each answer of the cloud takes some seconds. */
const SLOW = { fromMs: 2000, toMs: 8000 };
/** Evenings with somebody who cooks by a recipe. */
const READERS = 0.4;
const PACE_SEC = 5;
const HOUR_SEC = 3600;
/** Then the last guest has gone. */
const LATEST_SEC = 8 * HOUR_SEC;
const NIGHT_SEC = 7 * HOUR_SEC;

/** Some people cook dinner, and nothing breaks. The phone is sometimes here and sometimes there. */
export async function spendEvening(dice: Dice, logbook: Logbook, { isSlow = false } = {}) {
  const home = await openHome(dice.random, { pace: isSlow ? SLOW : undefined });
  home.onAction(logbook.hear);
  const { pass, hubs, ovens, cookers, now } = home;
  await pass(5);
  const startedAt = now();
  const { messages, ...phone } = keepMessages(home);
  const hosts: Host[] = [];
  const needs: Need[] = [];
  const complaints: string[] = [];

  function watch() {
    for (const host of hosts) host.act();
    phone.watch();
  }
  const watching = setInterval(watch, PACE_SEC * 1000);

  let heard = 0;
  /** Some take their phone up when it rings, and others cook without it. */
  const attention = dice.pick([0, 0.7]);
  function isWanted(): boolean {
    const isRinging = home.rings.length > heard;
    heard = home.rings.length;
    return isRinging && dice.happens(attention);
  }

  async function begin() {
    const [borrowed] = hubs.at(-1)?.probes ?? [];
    const stoves = [...hubs.slice(0, -1), ...ovens, ...cookers].flatMap((machine): Stove[] => {
      const probe = machine.kind === 'hub' ? machine.probes[0] : borrowed;
      return probe ? [{ machine, probe }] : [];
    });
    const recipes = dishes.filter(({ recipeId }) => recipeId);
    const menu = new Set(dishes.filter(({ recipeId }) => !recipeId));
    const isRead = dice.happens(READERS);
    while (hosts.length < DINNERS) {
      const dish = dice.pick(isRead && hosts.length === 0 ? recipes : [...menu]);
      menu.delete(dish);
      const place = stoves.findIndex(({ machine }) => machine.kind === dish.on);
      const [stove] = place < 0 ? [] : stoves.splice(place, 1);
      if (!stove) continue;
      const { machine } = stove;
      const host = inviteHost(home, dice, dish, stove, (what) => complaints.push(what));
      followNeeds(machine, (sessionId) => {
        needs.push({ at: now(), sessionId, host });
      });
      hosts.push(host);
      await host.order();
      await pass(dice.between(5, 60), 1000);
    }
  }

  async function lie(seconds: number) {
    const takeUp = home.lock();
    await pass(Math.min(seconds, 1200), 2000);
    takeUp();
  }
  /** Where the phone can be for so many seconds. */
  const places: Record<string, (seconds: number) => Promise<void>> = {
    'in a hand': (seconds) => pass(Math.min(seconds, 300), 1000),
    'on the table': lie,
    'in a pocket': (seconds) =>
      home.sleep(seconds, PACE_SEC * 1000, () => {
        watch();
        return isWanted();
      }),
    'in a drawer, with the app closed': (seconds) => home.restart(seconds, { isWanted }),
    async 'at the neighbours’'(seconds) {
      for (const hub of hubs) hub.place({ isInRange: false });
      await lie(seconds);
      for (const hub of hubs) hub.place({ isInRange: true });
    },
  };

  // Others have their hubs on the Wi-Fi alone.
  if (dice.happens(0.5)) {
    await home.meetHubs();
    // That was long before dinner, and each new hub has the phone make its link to the cloud anew.
    await pass(60);
  }
  await begin();
  while (hosts.some((host) => !host.isThrough()) && now() - startedAt < LATEST_SEC * 1000) {
    const place = dice.pick(Object.keys(places));
    logbook.note(`The phone is ${place}`);
    await places[place]?.(dice.pick([180, 900, HOUR_SEC, 2 * HOUR_SEC]));
    await pass(dice.between(20, 90), 1000);
  }
  // Breakfast is cooked with what was unplugged.
  for (const { machine } of hosts) machine.place({ isPluggedIn: true });
  await home.restart(NIGHT_SEC);
  await pass(60, 1000);
  clearInterval(watching);

  const found = judgeDinners({ hosts, needs, rings: home.rings, messages, startedAt });
  complaints.push(...found.complaints, ...logbook.failures);
  return { dinners: hosts.length, needless: found.needless, complaints };
}
export type Evening = Awaited<ReturnType<typeof spendEvening>>;

import type { PhoneSystem } from '../phoneBluetooth';
import { inviteCook } from './cookbook';
import { createDice } from './dice';
import { appliances, createTrouble } from './faults';
import { inviteGuest } from './guest';
import { openHome } from './home';
import { borrow } from './loan';
import { openLogbook } from './logbook';
import { invitePerson } from './person';
import { invitePlayer } from './player';
import { keepReminders } from './reminders';
import { createVerdict } from './verdict';

/** Seconds of a round in which things go wrong, each for a part of that time, and how often. */
const minute = { troubleSec: 60, faultsASecond: 0.15 };
/** Some things only end for good after a while. */
const halfHour = { troubleSec: 1800, faultsASecond: 0.01 };
const HALF_HOURS = 0.1;
const NIGHTS = 0.04;
const GUEST_ACTS_A_SECOND = 0.05;
/** Within this everything must be right again, once nothing goes wrong any more: a link that was given up rests for long. */
const HEALING_LIMIT_SEC = 400;
const REST_SEC = 60;
/** What nobody has answered at the end of the trouble is asked once more, after a minute. */
const SETTLING_SEC = 90;
/** An appliance that comes into reach at last is first asked for all that it has. */
const MEETING_SEC = 15;

interface Options {
  seed: number;
  rounds: number;
  /** Whose side of Bluetooth the app uses. */
  phone?: PhoneSystem;
  /** Hears how each round went. */
  report?: (line: string) => void;
}

/** What a story came to. */
export interface Outcome {
  /** What the app got wrong. */
  complaints: string[];
  faults: number;
  recipes: number;
}

/** Rounds of trouble and calm in a kitchen where everything cooks. */
export async function soak({ seed, rounds, phone, report = () => {} }: Options) {
  const dice = createDice(seed);
  const logbook = openLogbook();
  const home = await openHome(dice.random, { system: phone });
  const { kitchen } = home.cloud;
  home.onAction(logbook.hear);
  await home.pass(10);
  const loans = [home.cookers[0], home.ovens[1]].map((machine) => borrow(home, machine?.id ?? ''));
  await home.meetHubs();
  const reminders = keepReminders();
  const verdict = createVerdict(home, reminders);
  const cook = inviteCook(home, dice);
  const player = invitePlayer(home, dice, reminders);
  const person = invitePerson(home, dice, (...place) => cook.has(...place) || player.has(...place));
  const guest = inviteGuest(home, dice);
  const trouble = createTrouble(home, dice, loans);
  const complaints: string[] = [];

  async function passSecond() {
    await home.pass(1);
    guest.watch();
  }

  /** Whatever is wrong stays so, and for a moment something has no power. Nobody looks at the phone. */
  async function passNight() {
    logbook.note('A night passes');
    kitchen.speed = 1;
    const cutAt = dice.between(0, 2500) * 10;
    await home.sleep(dice.between(7, 10) * 3600, 10_000, (passedSec) => {
      if (passedSec === cutAt) dice.pick(appliances(home)).cutPower(dice.between(5, 120));
    });
    verdict.watch();
  }

  async function makeTrouble({ troubleSec, faultsASecond }: typeof minute) {
    // Food that takes its time shows whether the phone counts as the appliances do.
    kitchen.speed = dice.pick([1, 3]);
    for (let second = 0; second < troubleSec; second += 1) {
      await passSecond();
      person.act();
      cook.act();
      player.act();
      if (dice.happens(GUEST_ACTS_A_SECOND)) verdict.byOthers(guest.act);
      trouble.mendDue();
      if (dice.happens(faultsASecond)) await trouble.make(troubleSec);
      verdict.watch();
    }
    if (dice.happens(NIGHTS)) await passNight();
    trouble.mendAll();
    logbook.note('Calm again');
  }

  /** Gives the seconds that it took. */
  async function heal(): Promise<number> {
    kitchen.speed = 1;
    for (let second = 0; second < HEALING_LIMIT_SEC; second += 1) {
      const wrong = [...verdict.judgeNow(), ...player.judgeNow()];
      if (wrong.length === 0 && trouble.isOver()) return second;
      if (wrong.length > 0) logbook.note('Still wrong:', wrong);
      await passSecond();
      trouble.mendDue();
      verdict.watchQuietly();
    }
    return HEALING_LIMIT_SEC;
  }

  /** A probe lasts a day, which here is over soon. */
  function chargeProbes() {
    for (const probe of home.hubs.flatMap(({ probes }) => probes)) probe.battery = 100;
  }

  for (let round = 1; round <= rounds; round += 1) {
    chargeProbes();
    await makeTrouble(dice.happens(HALF_HOURS) ? halfHour : minute);
    const healingSec = await heal();
    // While the appliances' time still runs as the phone's does.
    const countdowns = verdict.judgeCountdowns();
    // Nothing cooks on, so that after a while only what goes round in circles still moves.
    kitchen.speed = 0;
    await home.pass(SETTLING_SEC);
    for (let second = 0; second < MEETING_SEC && home.asked.length > 0; second += 1) {
      verdict.watch();
      await home.pass(1);
    }
    verdict.watch();
    await home.pass(REST_SEC);
    const found = [
      ...countdowns,
      ...verdict.judgeRound(person.takeOrders()),
      ...person.takeContradictions(),
      ...player.judgeNow(),
      ...player.takeComplaints(),
      ...guest.takeComplaints(),
    ];
    for (const complaint of found) logbook.note('COMPLAINT', complaint);
    logbook.endRound(found.length === 0);
    complaints.push(...found.map((complaint) => `Round ${round}: ${complaint}`));
    const cooks = Object.keys(home.getState().Process.uniqueProcesses).length;
    report(
      `Round ${round}: ${trouble.count()} faults so far, ${cooks} cooks, ${cook.count() + player.count()} recipes, right after ${healingSec} s`,
    );
    for (const complaint of found) report(`  ${complaint}`);
  }
  // The longest roast takes ten hours.
  kitchen.speed = 20;
  chargeProbes();
  const stuck = await cook.finish();
  chargeProbes();
  stuck.push(...(await player.finish()));
  for (const complaint of stuck) report(complaint);
  const outcome: Outcome = {
    complaints: [...complaints, ...stuck, ...logbook.failures],
    faults: trouble.count(),
    recipes: cook.count() + player.count(),
  };
  return { outcome, logbook };
}

import type { PhoneSystem } from '../phoneBluetooth';
import { createAppCheck } from './appCheck';
import { createDice } from './dice';
import { createDocumentUser } from './documentUser';
import { appliances, createFaultInjector } from './faults';
import { startHomeSimulation } from './homeSimulation';
import { createKitchenUser } from './kitchenUser';
import { openLogbook } from './logbook';
import { createOtherUser } from './otherUser';
import { createRecipeUser } from './recipeUser';
import { recordReminders } from './reminders';
import { shareFriendsAppliance } from './sharedAppliance';

/** Usual round of the test: how many seconds it has faults, and how many faults start per second. */
const shortRound = { faultPeriodSec: 60, faultsPerSecond: 0.15 };
/** Long round of the test, because some things end or fail for good only after a while. */
const longRound = { faultPeriodSec: 1800, faultsPerSecond: 0.01 };
const LONG_ROUND_PROBABILITY = 0.1;
const IDLE_PROBABILITY = 0.04;
const GUEST_ACTIONS_PER_SECOND = 0.05;
/**
 * Longest time after the last fault until everything must be correct again. It is long because the app waits before it
 * retries a connection that it has given up.
 */
const RECOVERY_LIMIT_SEC = 400;
const REST_SEC = 60;
/** How long to wait after the faults for requests that are repeated. The app repeats unanswered ones after a minute. */
const RETRY_WAIT_SEC = 90;
/** How long an appliance may keep the app busy after reconnecting. The app first requests all its data. */
const RECONNECTION_SEC = 15;

interface Options {
  seed: number;
  rounds: number;
  /**
   * Operating system whose Bluetooth implementation the app uses. By default the app uses the simulated radio directly.
   */
  phone?: PhoneSystem;
  /** Called with a line about each round. */
  report?: (line: string) => void;
}

export interface SoakTestResult {
  complaints: string[];
  faults: number;
  recipes: number;
}

/** Runs rounds of faults and recovery in a kitchen where everything cooks. */
export async function runSoakTest({ seed, rounds, phone, report = () => {} }: Options) {
  const dice = createDice(seed);
  const logbook = openLogbook();
  const home = await startHomeSimulation(dice.random, { system: phone });
  const { kitchen } = home.cloud;
  home.onAction(logbook.recordAction);
  await home.pass(10);
  const sharedAppliances = [home.cookers[0], home.ovens[1]].map((appliance) =>
    shareFriendsAppliance(home, appliance?.id ?? ''),
  );
  await home.connectHubs();
  const reminders = recordReminders();
  const appCheck = createAppCheck(home, reminders);
  const recipeUser = createRecipeUser(home, dice);
  const documentUser = createDocumentUser(home, dice, reminders);
  const kitchenUser = createKitchenUser(
    home,
    dice,
    (...place) => recipeUser.has(...place) || documentUser.has(...place),
  );
  const guest = createOtherUser(home, dice);
  const faultInjector = createFaultInjector(home, dice, sharedAppliances);
  const complaints: string[] = [];

  async function passSecond() {
    await home.pass(1);
    guest.watch();
  }

  /** Lets hours pass in which nobody uses the phone. All faults stay, and one appliance loses power for a moment. */
  async function passIdlePeriod() {
    logbook.note('A night passes');
    kitchen.speed = 1;
    const cutAt = dice.between(0, 2500) * 10;
    await home.sleep(dice.between(7, 10) * 3600, 10_000, (elapsedSec) => {
      if (elapsedSec === cutAt) dice.pick(appliances(home)).cutPower(dice.between(5, 120));
    });
    appCheck.watch();
  }

  async function runFaults({ faultPeriodSec, faultsPerSecond }: typeof shortRound) {
    // Choose how fast food cooks. At speed 1 the phone's countdowns can be compared with the appliances' own.
    kitchen.speed = dice.pick([1, 3]);
    for (let second = 0; second < faultPeriodSec; second += 1) {
      await passSecond();
      kitchenUser.act();
      recipeUser.act();
      documentUser.act();
      if (dice.happens(GUEST_ACTIONS_PER_SECOND)) appCheck.runAsOthers(guest.act);
      faultInjector.endDueFaults();
      if (dice.happens(faultsPerSecond)) await faultInjector.startFault(faultPeriodSec);
      appCheck.watch();
    }
    if (dice.happens(IDLE_PROBABILITY)) await passIdlePeriod();
    faultInjector.endAllFaults();
    logbook.note('Calm again');
  }

  /** Waits until everything is correct again. Returns the seconds that it took. */
  async function awaitRecovery(): Promise<number> {
    kitchen.speed = 1;
    for (let second = 0; second < RECOVERY_LIMIT_SEC; second += 1) {
      const problems = [...appCheck.findCurrentFaults(), ...documentUser.checkNow()];
      if (problems.length === 0 && faultInjector.isOver()) return second;
      if (problems.length > 0) logbook.note('Still wrong:', problems);
      await passSecond();
      faultInjector.endDueFaults();
      appCheck.watchQuietly();
    }
    return RECOVERY_LIMIT_SEC;
  }

  /** Charges the probes. A charge lasts a day, which passes quickly here. */
  function chargeProbes() {
    for (const probe of home.hubs.flatMap(({ probes }) => probes)) probe.battery = 100;
  }

  for (let round = 1; round <= rounds; round += 1) {
    chargeProbes();
    await runFaults(dice.happens(LONG_ROUND_PROBABILITY) ? longRound : shortRound);
    const healingSec = await awaitRecovery();
    // Check the countdowns now, while the appliances still run at the phone's speed.
    const countdowns = appCheck.checkCountdowns();
    // Stop all cooking. After a while only endless loops would still cause any activity.
    kitchen.speed = 0;
    await home.pass(RETRY_WAIT_SEC);
    for (let second = 0; second < RECONNECTION_SEC && home.sentRequests.length > 0; second += 1) {
      appCheck.watch();
      await home.pass(1);
    }
    appCheck.watch();
    await home.pass(REST_SEC);
    const found = [
      ...countdowns,
      ...appCheck.checkRound(kitchenUser.takeCommands()),
      ...kitchenUser.takeContradictions(),
      ...documentUser.checkNow(),
      ...documentUser.takeComplaints(),
      ...guest.takeComplaints(),
    ];
    for (const complaint of found) logbook.note('COMPLAINT', complaint);
    logbook.endRound(found.length === 0);
    complaints.push(...found.map((complaint) => `Round ${round}: ${complaint}`));
    const cooks = Object.keys(home.getState().Process.uniqueProcesses).length;
    report(
      `Round ${round}: ${faultInjector.count()} faults so far, ${cooks} cooks, ${recipeUser.count() + documentUser.count()} recipes, right after ${healingSec} s`,
    );
    for (const complaint of found) report(`  ${complaint}`);
  }
  // Speed up, because the longest roast takes ten hours.
  kitchen.speed = 20;
  chargeProbes();
  const stuck = await recipeUser.finish();
  chargeProbes();
  stuck.push(...(await documentUser.finish()));
  for (const complaint of stuck) report(complaint);
  const outcome: SoakTestResult = {
    complaints: [...complaints, ...stuck, ...logbook.failures],
    faults: faultInjector.count(),
    recipes: recipeUser.count() + documentUser.count(),
  };
  return { outcome, logbook };
}

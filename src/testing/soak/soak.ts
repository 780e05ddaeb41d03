import { createDice } from './dice';
import { createTrouble } from './faults';
import { openHome } from './home';
import { openLogbook } from './logbook';
import { invitePerson } from './person';
import { createVerdict } from './verdict';

/** Seconds of a round in which things go wrong. */
const TROUBLE_SEC = 60;
const FAULTS_A_SECOND = 0.15;
/** Within this everything must be right again, once nothing goes wrong any more. */
const HEALING_LIMIT_SEC = 180;
const REST_SEC = 60;

interface Options {
  seed: number;
  rounds: number;
  /** Hears how each round went. */
  report?: (line: string) => void;
}

/** Rounds of trouble and calm in a kitchen where everything cooks. Gives what the app got wrong. */
export async function soak({ seed, rounds, report = () => {} }: Options) {
  const dice = createDice(seed);
  const logbook = openLogbook();
  const home = await openHome(dice.random);
  const { kitchen } = home.cloud;
  logbook.follow(home.actions);
  await home.pass(10);
  await home.meetHubs();
  const verdict = createVerdict(home);
  const person = invitePerson(home, dice);
  const trouble = createTrouble(home, dice);
  const complaints: string[] = [];

  async function makeTrouble() {
    kitchen.speed = 3;
    for (let second = 0; second < TROUBLE_SEC; second += 1) {
      await home.pass(1);
      person.act();
      trouble.mendDue();
      if (dice.happens(FAULTS_A_SECOND)) await trouble.make();
      verdict.watch();
    }
    trouble.mendAll();
    logbook.note('Calm again');
  }

  /** Gives the seconds that it took. */
  async function heal(): Promise<number> {
    kitchen.speed = 1;
    for (let second = 0; second < HEALING_LIMIT_SEC; second += 1) {
      const wrong = verdict.judgeNow();
      if (wrong.length === 0) return second;
      logbook.note('Still wrong:', wrong);
      await home.pass(1);
    }
    return HEALING_LIMIT_SEC;
  }

  for (let round = 1; round <= rounds; round += 1) {
    await makeTrouble();
    const healingSec = await heal();
    // What was asked in the last moment may still be on its way.
    await home.pass(REST_SEC);
    verdict.watch();
    // Nothing cooks on, so that only what goes round in circles still moves.
    kitchen.speed = 0;
    await home.pass(REST_SEC);
    const found = [...verdict.judgeRound(person.takeOrders()), ...person.takeContradictions()];
    complaints.push(...found.map((complaint) => `Round ${round}: ${complaint}`));
    const cooks = Object.keys(home.getState().Process.uniqueProcesses).length;
    report(`Round ${round}: ${trouble.count()} faults so far, ${cooks} cooks, right after ${healingSec} s`);
    for (const complaint of found) report(`  ${complaint}`);
  }
  return { complaints: [...complaints, ...logbook.failures], logbook };
}

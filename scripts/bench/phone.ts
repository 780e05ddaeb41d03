import { setTimeout as wait } from 'node:timers/promises';
import { startPhone } from '../../journeys/phones/startPhone';
import { findProgram, startBuilding } from '../../journeys/programs';
import { startSimulator } from '../../simulator/server';
import { email } from './builtApp';

const TABS = [/^Home/, /^Cook Control/, /^Recipes/, /^More/];
/** What a page shows may come late, and a hint stays for a minute. */
const SETTLED_MS = 70_000;

async function until(isDone: () => boolean) {
  while (!isDone()) await wait(100);
}

/**
 * How often the program for Android wakes within a minute while nothing cooks. Its pages have code of their own where a browser
 * knows by itself what is in sight.
 */
export async function measurePhone(): Promise<number> {
  startBuilding('phones');
  await findProgram('phones');
  const simulator = await startSimulator({ port: 0, database: ':memory:', hasSamplePerson: true });
  const radio = simulator.control.radio.openCentral();
  const phone = await startPhone({ system: 'android', radio }, simulator.url);
  const press = (name: string | RegExp) => until(() => phone.press(name));
  await press('Log in');
  await until(() => phone.getTexts().some((text) => text.startsWith('Forgot Password')));
  phone.fill('Email', email);
  phone.fill('Password', 'letscook');
  await press('Log In');
  for (const tab of TABS) {
    await press(tab);
    await wait(10_000);
  }
  await wait(SETTLED_MS);
  const before = phone.countWakes();
  await wait(60_000);
  const wakes = phone.countWakes() - before;
  phone.stop();
  await simulator.stop();
  return wakes;
}

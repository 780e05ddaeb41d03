import { setTimeout as wait } from 'node:timers/promises';
import { awaitBuild, startBuild } from '../../journeys/builds';
import { startPhone } from '../../journeys/phones/startPhone';
import { startSimulator } from '../../simulator/server';
import { email } from './builtApp';

const TABS = [/^Home/, /^Cook Control/, /^Recipes/, /^More/];
/** Time until the app is idle: pages may load content late, and a hint stays for a minute. */
const IDLE_AFTER_MS = 70_000;

async function until(isDone: () => boolean) {
  while (!isDone()) await wait(100);
}

/**
 * Returns how often the app for Android wakes up per minute while nothing cooks. A browser can't show this, because it
 * detects by itself which views are visible. On phones, the app's own code has to do that.
 */
export async function measurePhone(): Promise<number> {
  startBuild('phones');
  await awaitBuild('phones');
  const simulator = await startSimulator({ port: 0, database: ':memory:', hasSampleUser: true });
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
  await wait(IDLE_AFTER_MS);
  const before = phone.countWakes();
  await wait(60_000);
  const wakes = phone.countWakes() - before;
  phone.stop();
  await simulator.stop();
  return wakes;
}

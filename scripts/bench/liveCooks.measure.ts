import { expect, test, vi } from 'vitest';
import { watchAppliances } from '@/app/events/useSmartDeviceEvent';
import { createStore } from '@/app/store/createStore';
import { families } from '@/app/store/families';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { provideStore } from '@/state/access/store';
import { deviceActionCreators } from '@/state/device/actions';
import { type RootState, slices } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { listRecords } from '@/testing/soak/appliances';
import { openCloud } from '../../simulator/inProcess';
import { cookEverywhere } from './cookEverywhere';

/** Before the measurement everything is known and compiled. */
const WARM_UP_SEC = 60;
const MEASURED_SEC = 600;

interface Message {
  topic: string;
  text: string;
}

/** What 20 cooks let their appliances say, second by second. */
async function recordKitchen(): Promise<{ messages: Message[][]; cooks: number }> {
  let now = Date.now();
  const { cloud, close } = await openCloud({ database: ':memory:', now: () => now, latencyMs: () => 0 });
  const cooks = cookEverywhere(cloud, 'ann');

  const messages: Message[][] = [];
  for (let second = 0; second < WARM_UP_SEC + MEASURED_SEC; second += 1) {
    const before = now;
    now += 1000;
    cloud.kitchen.pass(1);
    const said = cloud.broker.heard().filter(({ at }) => at > before);
    messages.push(said.map(({ topic, body }) => ({ topic, text: JSON.stringify(body) })));
  }
  await close();
  return { messages, cooks };
}

/** Handles the messages one by one, and says how many ms the ones of a second take. */
async function measure(messages: Message[][], handle: (message: Message) => void): Promise<number> {
  let spentMs = 0;
  for (const [second, said] of messages.entries()) {
    const start = performance.now();
    for (const message of said) handle(message);
    if (second >= WARM_UP_SEC) spentMs += performance.now() - start;
    // The workers that wait get their turn, as between the messages of the cloud.
    await new Promise((resolve) => setImmediate(resolve));
  }
  return spentMs / MEASURED_SEC;
}

test('what live cooks cost the app without its screens, beside the same messages only parsed', async () => {
  // Nobody answers here, and the real services shall not be asked.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  const { messages, cooks } = await recordKitchen();
  let dispatches = 0;
  const { store, run } = createStore<RootState>(slices, {
    observer: () => (next) => (action) => {
      dispatches += 1;
      return next(action);
    },
  });
  provideStore(store);
  for (const family of Object.values(families)) run(family);
  store.dispatch(deviceActionCreators.setDeviceState({ deviceCategories: CATEGORIES }));
  for (const [deviceId, device] of Object.entries(listRecords())) {
    store.dispatch(deviceActionCreators.updateDevice({ deviceId, device, force: true }));
  }
  watchAppliances(store);

  const parsedMs = await measure(messages, ({ text }) => void JSON.parse(text));
  dispatches = 0;
  const handledMs = await measure(messages, ({ topic, text }) => {
    store.dispatch(wifiActionCreators.handlePubSubUpdate({ topic, body: JSON.parse(text) }));
  });
  expect(Object.keys(store.getState().Process.uniqueProcesses)).toHaveLength(cooks);

  const seconds = WARM_UP_SEC + MEASURED_SEC;
  const [said, sent] = [messages.flat().length, dispatches].map((count) => (count / seconds).toFixed(1));
  console.log(
    `${cooks} live cooks, ${said} messages a second, only parsed: ${parsedMs.toFixed(2)} ms a second`,
  );
  console.log(`… followed by the app: ${handledMs.toFixed(2)} ms and ${sent} dispatches a second`);
});

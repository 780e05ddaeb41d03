/*
 * Measures how many milliseconds of each second the app spends on following a kitchen full of live
 * cooks, with no screens rendered. `recordKitchen` first runs the simulated cloud and keeps its
 * messages, grouped by second. The test then replays this one recording twice through `measure`,
 * once only parsing and once dispatching to a store with the app's families and appliance watcher
 * running. Recording beforehand keeps the simulator's own work out of the timings.
 */
import { expect, test, vi } from 'vitest';
import { createStore } from '@/app/store/createStore';
import { families } from '@/app/store/families';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { watchAppliances } from '@/devices/alerts/changes/watchAppliances';
import { provideStore } from '@/state/access/store';
import { deviceActionCreators } from '@/state/device/actions';
import { type RootState, slices } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { createDeviceRecords } from '@/testing/soak/appliances';
import { startCloudInProcess } from '../../simulator/inProcess';
import { startAllCooks } from './startAllCooks';

/** Seconds before the measurement, in which all code is loaded and compiled. */
const WARM_UP_SEC = 60;
const MEASURED_SEC = 600;

interface Message {
  topic: string;
  text: string;
}

/** Records the messages of the appliances during 20 cooks, grouped by second. */
async function recordKitchen(): Promise<{ messages: Message[][]; cooks: number }> {
  // The cloud reads this variable as its clock. Advancing it by hand lets 660 seconds of cooking
  // pass without waiting for them.
  let now = Date.now();
  const { cloud, close } = await startCloudInProcess({
    database: ':memory:',
    now: () => now,
    latencyMs: () => 0,
  });
  const cooks = startAllCooks(cloud, 'ann');

  const messages: Message[][] = [];
  for (let second = 0; second < WARM_UP_SEC + MEASURED_SEC; second += 1) {
    const before = now;
    now += 1000;
    cloud.kitchen.pass(1);
    // The clock has to move before `pass`, so that new messages are later than `before`. The
    // strict comparison leaves out those of the previous second, which would otherwise be recorded
    // twice.
    const newMessages = cloud.broker.getMessages().filter(({ at }) => at > before);
    // Kept as text, so that both replays have to pay for parsing.
    messages.push(newMessages.map(({ topic, body }) => ({ topic, text: JSON.stringify(body) })));
  }
  await close();
  return { messages, cooks };
}

/** Handles the messages one by one. Returns the average time that the messages of one second take, in ms. */
async function measure(messages: Message[][], handle: (message: Message) => void): Promise<number> {
  let spentMs = 0;
  for (const [second, said] of messages.entries()) {
    const start = performance.now();
    for (const message of said) handle(message);
    // Seconds of the warm-up are handled but not added, which is why the sum is divided by
    // `MEASURED_SEC` alone: 1,800 ms spent over 600 seconds give 3 ms a second. The clock is read
    // before the pause below, so tasks that run in the pause don't count.
    if (second >= WARM_UP_SEC) spentMs += performance.now() - start;
    // Let the app's waiting background tasks run, as between two messages from the cloud.
    await new Promise((resolve) => setImmediate(resolve));
  }
  return spentMs / MEASURED_SEC;
}

test('time that live cooks take in the app without screens, and when their messages are only parsed', async () => {
  // Requests get no answer, so that the test never calls the real services.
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
  for (const [deviceId, device] of Object.entries(createDeviceRecords())) {
    store.dispatch(deviceActionCreators.updateDevice({ deviceId, device, force: true }));
  }
  watchAppliances(store);

  const parsedMs = await measure(messages, ({ text }) => void JSON.parse(text));
  // Forgets the dispatches that set up the store and its appliances.
  dispatches = 0;
  const handledMs = await measure(messages, ({ topic, text }) => {
    store.dispatch(wifiActionCreators.handlePubSubUpdate({ topic, body: JSON.parse(text) }));
  });
  // Makes sure that the replay really led to one process per started cook. Otherwise the time
  // would describe less work than the printed line claims.
  expect(Object.keys(store.getState().Process.uniqueProcesses)).toHaveLength(cooks);

  // Unlike the time, both counts include the warm-up, so they are divided by all 660 seconds:
  // 6,600 messages would be 10.0 a second.
  const seconds = WARM_UP_SEC + MEASURED_SEC;
  const [messagesPerSec, dispatchesPerSec] = [messages.flat().length, dispatches].map((count) =>
    (count / seconds).toFixed(1),
  );
  console.log(
    `${cooks} live cooks, ${messagesPerSec} messages a second, only parsed: ${parsedMs.toFixed(2)} ms a second`,
  );
  console.log(
    `… followed by the app: ${handledMs.toFixed(2)} ms and ${dispatchesPerSec} dispatches a second`,
  );
});

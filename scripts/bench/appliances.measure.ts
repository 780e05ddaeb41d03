/*
 * Measures how many appliance reports a second the store can handle, compared with only parsing
 * their JSON. The test sends the same stream of reports through `measure` four times: parsed,
 * dispatched to the store, dispatched while selectors listen, and dispatched while the state is
 * persisted too. The stages share one store and build on each other, so their order matters: a
 * listener or persistor added earlier would slow down the stages before it. The results are
 * printed and not checked against a limit.
 */
import { test } from 'vitest';
import { createStore } from '@/app/store/createStore';
import { createPersistor } from '@/app/store/persistence';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { deviceActionCreators } from '@/state/device/actions';
import * as probeSelectors from '@/state/device/probeSelectors';
import * as deviceSelectors from '@/state/device/selectors';
import { type RootState, slices } from '@/state/slices';

const APPLIANCES = 10;
const PROBES = 4;
const DURATION_MS = 3000;
/**
 * Number of reports that are handled without a pause. After them, waiting tasks can run, as between two messages from
 * the cloud.
 */
const BURST = 50;

type Selector = (state: RootState, props: Record<string, unknown>) => unknown;

/**
 * Finds selectors by the end of their export name, so a new one joins the measurement without
 * being listed here. Each is called with `(state, props)`, which an export with this ending has to
 * accept.
 */
const selectorsOf = (module: object) =>
  Object.entries(module)
    .filter(([name]) => name.endsWith('Selector'))
    .map(([, select]) => select as Selector);

const deviceIds = Array.from({ length: APPLIANCES }, (_, index) => `hub-${index}`);
const addressOf = (deviceId: string, probe: number) => `${deviceId}-probe-${probe}`;

/** Report of a hub about itself and one of its probes, as JSON. */
function report(index: number): string {
  // The index picks both the hub and the probe: 13 gives `hub-3` and its probe 1. The pairs repeat
  // after 20 reports, while the time stamps go on rising, so reports about the same probe still
  // differ.
  const deviceId = deviceIds[index % APPLIANCES] as string;
  return JSON.stringify({
    deviceId,
    device: {
      device_id: deviceId,
      state: { operating_state: 3, state_elapsed_time: index, time_stamp: index },
      battery: { level: 80 - (index % 3) },
      registered_list: Array.from({ length: PROBES }, (_, probe) => addressOf(deviceId, probe)),
    },
    probeAddress: addressOf(deviceId, index % PROBES),
    probe: {
      internal_temp: 100 + (index % 60),
      ambient_temp: 250 + (index % 20),
      tip1_temp: 100 + (index % 60),
      tip2_temp: 101 + (index % 60),
      time_stamp: index,
    },
  });
}

/** Handles reports for a while. Returns how many it handled per second. */
async function measure(handle: (text: string) => void): Promise<number> {
  // Built before the clock starts, so that creating the reports doesn't count.
  const texts = Array.from({ length: 6000 }, (_, index) => report(index));
  const start = performance.now();
  let count = 0;
  while (performance.now() - start < DURATION_MS) {
    for (let step = 0; step < BURST; step += 1, count += 1) handle(texts[count % texts.length] as string);
    await new Promise((resolve) => setImmediate(resolve));
  }
  // The time is only checked between bursts, so a run lasts somewhat longer than `DURATION_MS`.
  // Dividing by the real time corrects this: 30,100 reports in 3,010 ms are 10,000 a second.
  return (count * 1000) / (performance.now() - start);
}

test('reports per second through the store, with and without its listeners, and when only parsed', async () => {
  const { store } = createStore<RootState>(slices);
  const { updateDevice, updateProbe } = deviceActionCreators;
  // Gives each hub its category first, because the reports themselves carry none.
  for (const deviceId of deviceIds) {
    store.dispatch(
      updateDevice({ deviceId, device: { device_id: deviceId, category_id: '3' }, force: true }),
    );
  }
  // One report means one parse and two dispatches, so the store's listeners have two changes to
  // follow per report.
  const handle = (text: string) => {
    const { deviceId, device, probeAddress, probe } = JSON.parse(text);
    store.dispatch(updateDevice({ deviceId, device }));
    store.dispatch(updateProbe({ probeAddress, probe }));
  };

  const parsed = await measure((text) => void JSON.parse(text));
  const stored = await measure(handle);

  for (const deviceId of deviceIds) {
    const card = selectorsOf(deviceSelectors).map((select) => ({
      select,
      props: { deviceId, modelNumberList: thermometerTypes },
    }));
    const probes = Array.from({ length: PROBES }, (_, probe) => ({
      probeAddress: addressOf(deviceId, probe),
    }));
    const rows = probes.flatMap((props) => selectorsOf(probeSelectors).map((select) => ({ select, props })));
    // Nothing unsubscribes these listeners, so the last measurement includes their work as well.
    // For each hub, one listener runs the card's selectors once and the probe selectors once per
    // probe.
    store.subscribe(() => {
      const state = store.getState();
      for (const { select, props } of [...card, ...rows]) select(state, props);
    });
  }
  const selected = await measure(handle);
  createPersistor(store, slices).persist();
  const persisted = await measure(handle);

  // `handle` parses too, so the factor includes parsing. With 100,000 reports parsed and 20,000
  // stored a second it prints 5.0; a value near 1.0 would mean that the store adds hardly any
  // work.
  const row = (label: string, rate: number) =>
    console.log(
      `${label}: ${rate.toFixed(0)} a second, ${(parsed / rate).toFixed(1)} times the work of parsing`,
    );
  console.log(`Appliance reports, only parsed: ${parsed.toFixed(0)} a second`);
  row('… put into the store', stored);
  row('… with the selectors of ten appliance cards', selected);
  row('… and written to storage', persisted);
});

/*
 * Checks that a large catalogue of presets opens and can be searched within `LIMIT_MS`. Each
 * `visit` starts a fresh store against the same simulated cloud, opens the catalogue, searches it
 * and stops the store. The first visit downloads the catalogue; the median of the later ones,
 * which follow once its address is in storage, is held to the limit.
 */
import { expect, test, vi } from 'vitest';
import { calculatorSaga } from '@/cooking/presets/workers/calculatorSaga';
import { storage } from '@/platform/keyValue';
import { appActionCreators } from '@/state/app/actions';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';

const HUB = '3';
const NODES = 20_000;
const STARTS = 10;
/** Longest acceptable delay, in ms. Users don't notice shorter ones. */
const LIMIT_MS = 200;

/**
 * For an even number of values this takes the upper of the two middle ones: of ten, the sixth
 * smallest. An empty list gives 0.
 */
const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

test('a catalogue of realistic size opens and finds foods without a noticeable delay', async () => {
  const { cloud } = await startSignedInCloud();
  cloud.presetNodes = NODES;

  /** Starts the app and opens the presets. Returns how long the opening and a search take. */
  async function visit() {
    const { dispatch, getState, store, stop } = startTestStore({ families: [calculatorSaga] });
    dispatch(appActionCreators.setAppState({ deviceInfo: { APP_VERSION: '1.0.0' } }));
    const calculator = () => getState().Calculator;
    // Subscribes before dispatching, so that a change made during the dispatch isn't missed.
    // `isDone` is only asked after a change of the store; if it never becomes true, the promise
    // stays open.
    async function time(request: { type: string }, isDone: () => boolean) {
      const start = performance.now();
      await new Promise<void>((resolve) => {
        const end = store.subscribe(() => {
          if (!isDone()) return;
          end();
          resolve();
        });
        dispatch(request);
      });
      return performance.now() - start;
    }
    const opened = await time(
      actions.getCalculatorData({ deviceCategoryId: HUB, byPath: true }),
      () => !calculator().loadingData,
    );
    // Guards against timing an empty or partial catalogue.
    expect(Object.keys(calculator().calculatorNodesByPath[HUB] ?? {}).length).toBeGreaterThan(NODES);
    const found = await time(
      actions.getCalculatorSearch({ deviceCategoryId: HUB, text: 'ribeye' }),
      () => !!calculator().calculatorSearchState.data,
    );
    stop();
    return { opened, found };
  }

  const first = await visit();
  // The presets can be shown before this entry is written. Without the wait, a later start might
  // not find it.
  await vi.waitFor(() => expect(storage.getString('presets.treeUrl.AST')).toBeTruthy());
  const later = [];
  for (let start = 0; start < STARTS; start += 1) later.push(await visit());
  const opened = median(later.map((times) => times.opened));
  const found = median(later.map((times) => times.found));
  console.log(`Presets of ${NODES} foods and choices, downloaded: ${first.opened.toFixed(0)} ms`);
  console.log(
    `… opened after the next start: ${opened.toFixed(0)} ms, a search in them: ${found.toFixed(0)} ms`,
  );
  // The first visit is only printed, because its time includes the download.
  expect(opened).toBeLessThan(LIMIT_MS);
  expect(found).toBeLessThan(LIMIT_MS);
});

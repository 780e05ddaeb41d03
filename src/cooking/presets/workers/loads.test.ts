/*
 * Runs the real saga against a test cloud and checks what ends up in the store, in the phone's
 * storage and among the requests. `start` gives each test its cloud, and each `openApp` call
 * creates a fresh store over the same storage, which plays the part of a restart. Many tests
 * therefore load once to fill the storage and then open the app again under other conditions.
 * Storing can end after the load does, so they wait for the stored address before going on.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { fileCache } from '@/platform/fileCache';
import { storage } from '@/platform/keyValue';
import { appActionCreators } from '@/state/app/actions';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import type { slices } from '@/state/slices';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { preloadPresets } from '../preloadPresets';
import { getPresetsState } from '../testing';
import { calculatorSaga } from './calculatorSaga';
import { getPresetsFilenameFromUrl } from './presetsFile';

/**
 * Ids of appliance categories. Stored addresses and file names use a type instead: AST for the hub
 * and ASO for the oven. The cooker's result options are under ASC.
 */
const COOKER = '2';
const HUB = '3';
const OVEN = '4';

async function start() {
  const { cloud } = await startSignedInCloud();
  /** Returns the requests that the service has received since the last call. */
  let knownCount = 0;
  // Keeps the part after `/calculator/`, so `/calculator/presets/x` becomes `presets`. The names
  // are sorted, so tests don't depend on the order in which requests arrive.
  function takeNewRequests() {
    const paths = cloud.getRequests('/calculator').map(({ path }) => path.split('/')[2]);
    const fresh = paths.slice(knownCount);
    knownCount = paths.length;
    return fresh.sort();
  }

  /** Starts the app with what the phone has stored. */
  function openApp() {
    // Only the device state is given, so presets in the store must come from storage or the cloud.
    const {
      dispatch,
      getState,
      actions: seen,
    } = startTestStore<typeof slices>({
      families: [calculatorSaga],
      state: { Device: getPresetsState().Device },
    });
    dispatch(appActionCreators.setAppState({ deviceInfo: { APP_VERSION: '1.0.0' } }));
    const calculator = () => getState().Calculator;
    async function load(deviceCategoryId: string, byPath = true) {
      dispatch(actions.getCalculatorData({ deviceCategoryId, byPath }));
      // The first check runs at once, so this relies on the dispatch setting `loadingData` before
      // it returns.
      await vi.waitFor(() => expect(calculator().loadingData).toBe(false));
    }
    return { dispatch, calculator, load, seen };
  }
  return { cloud, takeNewRequests, openApp };
}

const getStoredUrl = (type: string) => storage.getString(`presets.treeUrl.${type}`) ?? '';
const getStoredName = (type: string) => `${type}-${getPresetsFilenameFromUrl(getStoredUrl(type))}`;

test('presets are downloaded once, and again if the stored file is damaged or missing', async () => {
  const { takeNewRequests, openApp } = await start();
  const first = openApp();
  await first.load(HUB);
  const tree = first.calculator().calculatorNodesByPath[HUB];
  expect(tree?.root?.children?.length).toBeGreaterThan(2);
  expect(tree?.['root|pork|ham|results']?.data?.results).toStrictEqual({
    name: 'Ham',
    icon: 'ico_pork.png',
    cook_settings: expect.not.objectContaining({ remove_temp: null }),
  });
  expect(takeNewRequests()).toEqual(['calculator-types', 'presets']);
  await vi.waitFor(() => expect(getStoredUrl('AST')).toContain('AST'));

  // The tree must be the same each time; the requests tell whether it came from the file or from a
  // new download.
  const expectSameTree = async (expectedRequests: string[]) => {
    const app = openApp();
    await app.load(HUB);
    expect(app.calculator().calculatorNodesByPath[HUB]).toEqual(tree);
    expect(takeNewRequests()).toEqual(expectedRequests);
  };
  await expectSameTree(['calculator-types']);

  const text = (await fileCache.read(getStoredName('AST'))) ?? '';
  // Files from earlier versions of the app may contain nulls, which are removed.
  await fileCache.write(getStoredName('AST'), text.replaceAll('"results":{', '"results":{"reminder":null,'));
  await expectSameTree(['calculator-types']);

  // Half of the JSON text can't be parsed, so the presets have to be downloaded again.
  await fileCache.write(getStoredName('AST'), text.slice(0, text.length / 2));
  await expectSameTree(['calculator-types', 'presets']);
  // Waits until the file is whole again. A late write could otherwise bring it back after the
  // removal below.
  await vi.waitFor(async () => expect(await fileCache.read(getStoredName('AST'))).toBe(text));

  await fileCache.remove(getStoredName('AST'));
  await expectSameTree(['calculator-types', 'presets']);
});

test('without a network the stored presets are shown, and the cloud is asked again later', async () => {
  const { cloud, takeNewRequests, openApp } = await start();
  const first = openApp();
  await first.load(HUB);
  await vi.waitFor(() => expect(getStoredUrl('AST')).toContain('AST'));
  takeNewRequests();

  const { calculator, load } = openApp();
  cloud.switches.add({ path: '/calculator', silence: 'drop' });
  await load(HUB);
  expect(calculator().calculatorNodesByPath).toEqual(first.calculator().calculatorNodesByPath);
  // The foods that the presets screen suggests are stored, too.
  expect(calculator().calculatorTypeState.data).toEqual(first.calculator().calculatorTypeState.data);
  // The error is reported even though the stored presets are shown.
  expect(calculator().categoryLoads[HUB]?.error).toBeTruthy();
  // The oven was not loaded before, so there is nothing stored to fall back on.
  await load(OVEN);
  expect(calculator().calculatorNodesByPath[OVEN]).toBeUndefined();

  cloud.switches.clear();
  await load(HUB);
  expect(calculator().categoryLoads[HUB]).toEqual({ loading: false, error: null });
});

test('stored presets are shown if the cloud is slow, and its late answer doesn’t replace them', async () => {
  const { cloud, takeNewRequests, openApp } = await start();
  await openApp().load(HUB);
  await vi.waitFor(() => expect(getStoredUrl('AST')).toContain('AST'));
  const earlierUrl = getStoredUrl('AST');
  takeNewRequests();

  // Gives the service a different tree with a new address, which the wait near the end needs.
  cloud.presetNodes = 500;
  const answer = cloud.switches.hold({ path: '/calculator/presets' });
  // With a fake clock, the limit for a slow cloud passes without real seconds of waiting.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { dispatch, calculator } = openApp();
  const shown = () => calculator().calculatorNodesByPath[HUB];
  dispatch(actions.getCalculatorData({ deviceCategoryId: HUB, byPath: true }));
  await vi.waitFor(() => expect(takeNewRequests()).toContain('presets'));
  // The request is out but its answer is held, and the stored tree isn't used yet.
  expect(shown()).toBeUndefined();
  vi.advanceTimersByTime(3000);
  await vi.waitFor(() => expect(shown()?.root).toBeDefined());
  const tree = shown();
  answer();
  // The new address shows that the late answer was handled. Without this wait, the next check
  // could pass too early.
  await vi.waitFor(() => expect(getStoredUrl('AST')).not.toBe(earlierUrl));
  // Compares identity, so even an equal copy of the tree would fail.
  expect(shown()).toBe(tree);
});

test('the presets that were last opened are loaded in advance', async () => {
  const { cloud, openApp } = await start();
  await openApp().load(HUB);
  const { calculator } = openApp();
  // Nothing dispatches a load in this second app, so the tree can only come from preloading.
  await preloadPresets();
  await vi.waitFor(() => expect(calculator().calculatorNodesByPath[HUB]?.root).toBeDefined());
  expect(cloud.getRequests('/graphql')).not.toEqual([]);
});

test('the file of a new preset tree replaces the old one', async () => {
  const { cloud, openApp } = await start();
  const address = `${cloud.url}/calculator/presets/`;
  // Plants an earlier tree. The address below ends in `old.json.gz?key=1`, which gives the name
  // `old.json` and, with the type in front, this file.
  await fileCache.write('ASO-old.json', '{"root":{}}');
  storage.set('presets.treeUrl.ASO', `${address}old.json.gz?key=1`);
  await openApp().load(OVEN);
  await vi.waitFor(async () => expect(await fileCache.read('ASO-old.json')).toBeUndefined());
  expect(getStoredUrl('ASO')).toMatch(/ASO-.+\.json\.gz$/);
  expect(await fileCache.read(getStoredName('ASO'))).toContain('root');
});

test('two categories load at the same time, and a repeated request isn’t sent twice', async () => {
  const { takeNewRequests, openApp } = await start();
  const { dispatch, calculator } = openApp();
  // The second request for the hub comes while the first is still under way.
  for (const deviceCategoryId of [HUB, OVEN, HUB]) {
    dispatch(actions.getCalculatorData({ deviceCategoryId, byPath: true }));
  }
  // Without `byPath`, the result goes to `calculatorNodes` instead of `calculatorNodesByPath`.
  dispatch(actions.getCalculatorData({ deviceCategoryId: COOKER }));
  await vi.waitFor(() => {
    expect(Object.keys(calculator().calculatorNodesByPath)).toEqual([HUB, OVEN]);
    expect(Object.keys(calculator().resultOptionsState.data ?? {})).toEqual(['ASC']);
    expect(Object.keys(calculator().calculatorNodes)).not.toEqual([]);
  });
  // One each for the hub, the oven and the cooker. A fourth would mean that the repeated request
  // was sent.
  expect(takeNewRequests().filter((name) => name === 'calculator-types')).toHaveLength(3);
});

test('a failed load reports its reason, and can be retried', async () => {
  const { cloud, openApp } = await start();
  const { calculator, load } = openApp();
  // Fails a single request, so the same load succeeds when it is tried again below.
  cloud.switches.add({ path: '/calculator/calculator-types', status: 400, message: 'Closed', times: 1 });
  await load(OVEN);
  expect(calculator().error).toMatchObject({ message: 'Closed' });
  // The service has no presets for dehydrators.
  await load('5');
  expect(calculator().error).toMatchObject({ message: 'There are no presets for this appliance' });
  await load(OVEN);
  expect(calculator().error).toBeNull();
});

test('only the results of the latest search are shown, and none after the search was closed', async () => {
  const { cloud, openApp } = await start();
  const { dispatch, calculator, load, seen } = openApp();
  await load(HUB);
  const search = (text: string) => dispatch(actions.getCalculatorSearch({ deviceCategoryId: HUB, text }));
  const names = () => calculator().calculatorSearchState.data?.hits?.hits.map(({ _source }) => _source.name);
  // Holds the answer for "c" until the one for "chicken" is shown, so the older answer arrives
  // last.
  const releaseFirst = cloud.switches.hold({ path: '/calculator/search' });
  search('c');
  search('chicken');
  await vi.waitFor(() => expect(names()).toContain('Chicken Breast'));
  releaseFirst();
  search('salmon');
  // Closes the search while the request for "salmon" is still open.
  dispatch(actions.clearCalculatorSearch());
  await vi.waitFor(() => expect(cloud.getRequests('/calculator/search')).toHaveLength(3));
  // One more round trip gives the late answers time to arrive. Otherwise the check below could
  // pass before they do.
  await fetch(`${cloud.url}/help`);
  expect(names()).toBeUndefined();
  // Of the three searches, only "chicken" may report success.
  expect(seen.filter(actions.getCalculatorSearchSuccess.match)).toHaveLength(1);
});

// The slash inside the query must not count as part of the path, and only the `.gz` ending is
// dropped. An empty address gives an empty name.
test.each([
  ['https://files.example/trees/AST-2.json.gz?key=a/b', 'AST-2.json'],
  ['https://files.example/AST-2.json', 'AST-2.json'],
  ['', ''],
])('the file name for the address %s is "%s"', (url, name) => {
  expect(getPresetsFilenameFromUrl(url)).toBe(name);
});

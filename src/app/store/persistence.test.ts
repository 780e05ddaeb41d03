/*
 * Runs the persistor against a store built from a small slice table and checks what a restart
 * would bring back. `start` makes a store and a persistor that hasn't restored yet, `store` puts
 * an earlier record into the storage, and `stored` starts another app on the same storage and
 * reads its state. Apps within a test share that storage, which is emptied after each test. Timers
 * are fake, so a change is written when a test advances them, calls `flush`, or lets a microtask
 * run in the background state.
 */
import type { Reducer, UnknownAction } from '@reduxjs/toolkit';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { getAppState } from '@/platform/appState';
import { sentryCaptureException } from '@/platform/crashReporting';
import { storage } from '@/platform/keyValue';
import { browserStorage } from '@/platform/keyValue/browserStorage';
import type { SliceTable } from '@/state/access/sliceTable';
import { createDice, type Dice } from '@/testing/soak/dice';
import { createStore } from './createStore';
import { createPersistor } from './persistence';

// The app state selects how changes are written: 'active' waits for idle moments, while
// 'background' writes all records together.
vi.mock('@/platform/appState', () => ({ getAppState: vi.fn(() => 'active') }));
vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));

type State = Record<string, Record<string, unknown>>;

/** Time in ms until changes are written: a second for gathering them, then an idle moment. */
const WRITE_DELAY_MS = 1100;

/** Returns a reducer whose fields are set by dispatching `{ type: <its key>, …fields }`. */
function slice(key: string, initial: object): Reducer {
  // Actions of other types return the same state object, so a dispatch to one slice leaves the
  // others identical.
  return (state = initial, { type, ...fields }: UnknownAction) =>
    type === key ? { ...state, ...fields } : state;
}

/**
 * The slices differ in where their fields are stored. App and Device have a record of their own,
 * limited by `except` and `only`. Auth is stored in the root record without its secrets. Guided is
 * in the root record as a whole, and its `activeRecipes` are also in a record of its own.
 */
const table: SliceTable = {
  App: {
    reducer: slice('App', { introSeen: false, showTabbar: true }),
    actions: {},
    owner: 'user',
    persist: { own: { except: ['showTabbar'] } },
  },
  Auth: {
    reducer: slice('Auth', { user: {} }),
    actions: {},
    owner: 'user',
    persist: { root: true, redact: ['token', 'expires_at'] },
  },
  Device: {
    reducer: slice('Device', { uniqueDevices: {}, scanning: false }),
    actions: {},
    owner: 'user',
    persist: { own: { only: ['uniqueDevices', 'models'] } },
  },
  Guided: {
    reducer: slice('Guided', { activeRecipes: {}, step: 0 }),
    actions: {},
    owner: 'user',
    persist: { root: true, own: { only: ['activeRecipes'] } },
  },
};

/**
 * Leaves `persist()` to the caller, so that a test can change the state or the storage before
 * anything is restored.
 */
function start() {
  const { store } = createStore<State>(table);
  return { store, persistor: createPersistor(store as never, table) };
}

function store(name: string, fields: object) {
  // Each field is encoded by itself, and then the record around it: `{ introSeen: true }` becomes
  // `{"introSeen":"true"}`. There is no `_persist` member and thus no edition, so the persistor
  // writes the whole record at its next opportunity.
  const texts = Object.entries(fields).map(([field, value]) => [field, JSON.stringify(value)]);
  storage.set(`persist:${name}`, JSON.stringify(Object.fromEntries(texts)));
}

/** Returns what the app would restore if it started now. */
function stored(key: string) {
  // The result shows the storage as it is now, because this app's own write is merely scheduled.
  // If the test advances the timers later, this app writes too, like a second open page.
  const { store: next, persistor } = start();
  persistor.persist();
  return next.getState()[key] ?? {};
}

/**
 * Joins the values of all entries, including those with changes, so that a text left behind in
 * either kind of entry is found.
 */
const storedText = () =>
  Array.from({ length: browserStorage.length }, (_, index) =>
    browserStorage.getItem(browserStorage.key(index) ?? ''),
  ).join();

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(() => {
  // This also discards timers that are still pending, so no write of a finished test reaches the
  // next one.
  vi.useRealTimers();
  vi.unstubAllGlobals();
  // `clearAllMocks` forgets the calls but keeps the return value, which therefore has to be set
  // back separately.
  vi.mocked(getAppState).mockReturnValue('active');
  vi.clearAllMocks();
  browserStorage.clear();
});

// Guided's own record may contain only `activeRecipes`, so its step 9 is dropped and step 3 from
// the root record stays. `showTabbar` is excluded from App's record, so the stored false is
// ignored.
test("restored fields replace the current ones. If two records contain a field, the slice's own record counts", () => {
  store('root', { Guided: { activeRecipes: { old: 1 }, step: 3 } });
  store('Guided', { activeRecipes: { soup: 1 }, step: 9 });
  store('App', { introSeen: true, showTabbar: false });
  const { store: app, persistor } = start();
  app.dispatch({ type: 'App', introSeen: 'changed before the restore' });
  expect(persistor.isRestored()).toBe(false);

  persistor.persist();

  expect(persistor.isRestored()).toBe(true);
  expect(app.getState()).toMatchObject({
    App: { introSeen: true, showTabbar: true },
    Guided: { activeRecipes: { soup: 1 }, step: 3 },
  });
});

test('a restart restores the stored fields', () => {
  const first = start();
  first.persistor.persist();
  first.store.dispatch({ type: 'Device', uniqueDevices: { hub: { name: 'Kitchen' } }, scanning: true });
  // `models` is missing from the slice's initial state. It is stored nevertheless, because the
  // `only` list names it.
  first.store.dispatch({ type: 'Device', models: [{ id: 1 }] });
  first.persistor.flush();

  expect(stored('Device')).toEqual({
    uniqueDevices: { hub: { name: 'Kitchen' } },
    models: [{ id: 1 }],
    scanning: false,
  });
});

test("after a sign-in, the next start in the same browser knows that it isn't the user's first visit", async () => {
  const { store: app, persistor } = start();
  persistor.persist();
  // The step has 1650 characters, which makes the root record long. The short sign-in is then
  // written to the changes entry, while the whole record still contains the empty user.
  app.dispatch({ type: 'Guided', step: 'Stored before anybody signed in. '.repeat(50) });
  persistor.flush();
  app.dispatch({ type: 'Auth', user: { user_id: 'ann' } });
  persistor.flush();
  vi.stubGlobal('location', { pathname: '/' });
  // Imported here because a static import would be evaluated before the storage is filled and the
  // location is replaced.
  expect((await import('@/platform/splash/isFirstVisit')).isFirstVisit).toBe(false);
});

test("changes within a second are written together, without what hasn't changed", () => {
  const { store: app, persistor } = start();
  const settings = 'Set long ago. '.repeat(50);
  app.dispatch({ type: 'Device', uniqueDevices: { hub: { reading: 0, settings } } });
  // Before `persist()`, the persistor doesn't listen to the store, so even a long wait writes
  // nothing.
  vi.advanceTimersByTime(5000);
  expect(storage.getString('persist:Device')).toBeUndefined();
  persistor.persist();
  // Gets the first, whole record out of the way. What follows can then be written as changes to
  // it.
  vi.advanceTimersByTime(WRITE_DELAY_MS);

  const written: string[] = [];
  const stop = storage.subscribe((key) => written.push(key));
  for (let reading = 1; reading <= 20; reading++) {
    app.dispatch({ type: 'Device', uniqueDevices: { hub: { reading, settings } } });
    vi.advanceTimersByTime(100);
  }
  // `scanning` isn't a stored field. The text of the changes stays the same, and so there is no
  // third write.
  app.dispatch({ type: 'Device', scanning: true });
  vi.advanceTimersByTime(5000);

  // The first reading starts the timer, which fires after a second with the readings so far. Those
  // that follow are gathered for the second write, which contains reading 20.
  expect(written).toEqual(['persist:Device:changes', 'persist:Device:changes']);
  expect(storage.getString('persist:Device:changes')).not.toContain('long ago');
  expect(stored('Device').uniqueDevices).toEqual({ hub: { reading: 20, settings } });
  stop();
});

test('records are written one by one between frames, and all together before the app may end', () => {
  const { store: app, persistor } = start();
  const frames: (() => void)[] = [];
  vi.stubGlobal('requestIdleCallback', (task: () => void) => frames.push(task));
  // `push` returns the new length, so a handle is one more than the index of its task. This holds
  // because the test takes each task out of the list before running it. A deleted task leaves a
  // gap, which the loop below skips.
  vi.stubGlobal('cancelIdleCallback', (handle: number) => delete frames[handle - 1]);
  const written = new Set<string>();
  // Writing a whole record also resets its changes entry. Both keys count as one record here.
  const stop = storage.subscribe((key) => written.add(key.replace(':changes', '')));
  const text = 'Stir. '.repeat(50);
  const change = (soup: number) => {
    app.dispatch({ type: 'Device', uniqueDevices: { soup, text } });
    app.dispatch({ type: 'Guided', activeRecipes: { soup, text } });
  };
  persistor.persist();

  change(1);
  vi.advanceTimersByTime(WRITE_DELAY_MS);
  // The timer has fired, but it only asked for an idle moment.
  expect([...written]).toEqual([]);
  frames.shift()?.();
  expect([...written]).toEqual(['persist:root']);
  frames.shift()?.();
  // App hasn't changed, but it is written because the storage has no record of it yet.
  expect([...written]).toEqual(['persist:root', 'persist:App']);

  change(2);
  persistor.flush();
  expect(stored('Device').uniqueDevices).toEqual({ soup: 2, text });
  expect(stored('Guided').activeRecipes).toEqual({ soup: 2, text });
  // The flush must have cancelled the waiting task. That task holds the state of `change(1)` and
  // would write soup 1 over soup 2.
  for (const frame of frames) frame?.();
  expect(stored('Guided').activeRecipes).toEqual({ soup: 2, text });

  vi.mocked(getAppState).mockReturnValue('background');
  change(3);
  // In the background the timer writes directly, so no frame has to run here.
  vi.advanceTimersByTime(WRITE_DELAY_MS);
  expect(stored('Device').uniqueDevices).toEqual({ soup: 3, text });
  expect(stored('Guided').activeRecipes).toEqual({ soup: 3, text });
  stop();
});

test('changes in the background are stored, although Android runs no timers there', async () => {
  const { store: app, persistor } = start();
  onTestFinished(() => void vi.mocked(getAppState).mockReturnValue('active'));
  persistor.persist();
  vi.advanceTimersByTime(WRITE_DELAY_MS);
  vi.mocked(getAppState).mockReturnValue('background');
  const change = async (...numbers: number[]) => {
    for (const models of numbers) app.dispatch({ type: 'Device', models });
    // The first dispatch queues the flush as a microtask, which runs before this await continues.
    // It therefore finds the second number already in the state.
    await Promise.resolve();
    return stored('Device').models;
  };
  expect(await change(1, 2)).toBe(2);
  // The state is written at most once a second, so the latest change isn't stored yet.
  expect(await change(3)).toBe(2);
  // Moves the clock without running any timer, as when time passes in the background. The next
  // change finds the last write more than a second old and queues a new one.
  vi.setSystemTime(Date.now() + WRITE_DELAY_MS);
  expect(await change(4)).toBe(4);
});

test('secrets are never stored, and are removed from older records', () => {
  const user = { user_id: '7', token: 'old secret', expires_at: 1 };
  // The user appears twice, once nested in `signInState`, because secrets are removed by member
  // name at any depth.
  store('root', { Auth: { user, signInState: { data: user } } });
  const { store: app, persistor } = start();

  persistor.persist();
  expect(app.getState().Auth?.user).toEqual({ user_id: '7' });
  // The old record contained `"token":`, so it is replaced as a whole. Writing only changes would
  // leave the secret in it.
  vi.advanceTimersByTime(WRITE_DELAY_MS);
  expect(storedText()).not.toContain('secret');
  expect(stored('Auth')).toEqual({ user: { user_id: '7' }, signInState: { data: { user_id: '7' } } });

  for (const user_id of ['8', '9']) {
    app.dispatch({ type: 'Auth', user: { user_id, token: 'next secret' } });
    persistor.flush();
    expect(stored('Auth').user).toEqual({ user_id });
    expect(storedText()).not.toContain('secret');
  }
  // Secrets are left out of the written text only. The running app keeps its token.
  expect(app.getState().Auth?.user).toEqual({ user_id: '9', token: 'next secret' });
});

test('the storage keeps no data of a removed user or appliance', () => {
  const { store: app, persistor } = start();
  persistor.persist();
  // The long texts make the records much longer than the changes below. By length alone, changes
  // would suffice, and the old record with the removed data would stay.
  const models = [{ description: 'Roasts and bakes. '.repeat(50) }];
  const user = { user_id: '7', email: 'ann@example.com', about: 'Cooks. '.repeat(50) };
  app.dispatch({ type: 'Auth', user });
  app.dispatch({ type: 'Device', models, uniqueDevices: { hub: { name: "Ann's" }, oven: { name: 'Old' } } });
  persistor.flush();

  app.dispatch({ type: 'Auth', user: {} });
  app.dispatch({ type: 'Device', uniqueDevices: { oven: { name: 'New' } } });
  // A removal forces the whole record to be written, which also empties the changes entry. Ann's
  // data has to vanish from both.
  persistor.flush();

  expect(storedText()).toContain('Roasts and bakes');
  expect(storedText()).not.toMatch(/ann/i);
  expect(stored('Auth').user).toEqual({});
  expect(stored('Device').uniqueDevices).toEqual({ oven: { name: 'New' } });
});

test("requests that were running when the app closed aren't restored as running", () => {
  const request = { data: null, error: null };
  // One request is directly in a slice and the other deep within an appliance. `loading` is reset
  // in both, and their other members stay as they were.
  store('root', { Auth: { user: { user_id: '7' }, signInState: { ...request, loading: true } } });
  store('Device', { uniqueDevices: { hub: { otaState: { ...request, loading: true } } } });
  const { store: app, persistor } = start();
  persistor.persist();
  expect(app.getState()).toMatchObject({
    Auth: { user: { user_id: '7' }, signInState: { ...request, loading: false } },
    Device: { uniqueDevices: { hub: { otaState: { ...request, loading: false } } } },
  });
});

// The first record is cut off, the second is valid JSON but not an object, and in the third only
// the text of a field is malformed.
test.each(['{"uniqueDevices":"{\\"hub', 'null', '{"uniqueDevices":"{secret}"}'])(
  'an unreadable record (%s) is reported, and the app starts without it',
  (text) => {
    storage.set('persist:Device', text);
    store('App', { introSeen: true });
    const { store: app, persistor } = start();

    persistor.persist();

    // Each record catches its own errors, so App is restored although Device fails.
    expect(app.getState()).toMatchObject({ App: { introSeen: true }, Device: { uniqueDevices: {} } });
    expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ extra: { record: 'Device' } }),
    );
    // A parser's message may quote the text it failed on, so the report must carry a different
    // one.
    expect(String(vi.mocked(sentryCaptureException).mock.calls[0]?.[0].error)).not.toContain('secret');
  },
);

test("if the phone's storage is full, the app keeps running and stores its state as soon as there is space", () => {
  const { store: app, persistor } = start();
  persistor.persist();
  vi.advanceTimersByTime(WRITE_DELAY_MS);
  const full = vi.spyOn(browserStorage, 'setItem').mockImplementation(() => {
    throw new Error('quota');
  });
  for (const name of ['a', 'b', 'c']) {
    app.dispatch({ type: 'Device', uniqueDevices: { [name]: {} } });
    vi.advanceTimersByTime(WRITE_DELAY_MS);
  }
  // Three attempts fail, but only the first is reported.
  expect(sentryCaptureException).toHaveBeenCalledOnce();

  full.mockRestore();
  // Changing App is enough, because each round of writing goes through all records, including
  // Device, which failed before.
  app.dispatch({ type: 'App', introSeen: true });
  vi.advanceTimersByTime(WRITE_DELAY_MS);
  expect(stored('Device').uniqueDevices).toEqual({ c: {} });
});

test('if there is no space for the whole state, the latest changes are still stored', () => {
  const { store: app, persistor } = start();
  persistor.persist();
  const models = [{ description: 'Roasts and bakes. '.repeat(50) }];
  app.dispatch({ type: 'Device', models, uniqueDevices: { hub: { name: 'Kitchen' }, oven: {} } });
  persistor.flush();
  // Taken before the spy is installed. Calling `browserStorage.setItem` inside the replacement
  // would call the replacement again.
  const write = browserStorage.setItem;
  const full = vi.spyOn(browserStorage, 'setItem').mockImplementation((key, value) => {
    // The models alone have 900 characters, so the whole Device record is refused, while its
    // changes fit.
    if (String(value).length > 500) throw new Error('quota');
    write(key, value);
  });
  for (const name of ['Garden', 'Terrace']) {
    // Removing the hub calls for the whole record. When that fails, the changes are written
    // instead, so the new name survives a restart.
    app.dispatch({ type: 'Device', uniqueDevices: { oven: { name } } });
    vi.advanceTimersByTime(WRITE_DELAY_MS);
    // Starts another round in which Device fails again with unchanged content. The changes stored
    // before must remain.
    app.dispatch({ type: 'App', introSeen: name });
    vi.advanceTimersByTime(WRITE_DELAY_MS);
    expect(stored('Device')).toMatchObject({ models, uniqueDevices: { oven: { name } } });
  }
  expect(sentryCaptureException).toHaveBeenCalledOnce();

  full.mockRestore();
  // `scanning` isn't stored, but the dispatch starts a write. After a failure, unchanged content
  // isn't skipped, so the whole record is written and the removed hub disappears.
  app.dispatch({ type: 'Device', scanning: true });
  vi.advanceTimersByTime(WRITE_DELAY_MS);
  expect(storedText()).not.toContain('Kitchen');
});

test('if a browser has two pages of the app open, the last change is stored', () => {
  const [one, other] = [start(), start()];
  one.persistor.persist();
  one.store.dispatch({
    type: 'Device',
    uniqueDevices: { hub: { name: 'Quill', about: 'Measures. '.repeat(50) } },
  });
  one.persistor.flush();
  other.persistor.persist();
  const change = ({ store: page, persistor }: typeof one, name: string) => {
    // Each page builds on its own state and doesn't see the other's changes.
    const { hub } = (page.getState().Device?.uniqueDevices ?? {}) as { hub?: object };
    page.dispatch({ type: 'Device', uniqueDevices: { hub: { ...hub, name } } });
    persistor.flush();
    expect(stored('Device').uniqueDevices).toMatchObject({ hub: { name } });
  };
  // The order contains repeated turns of one page as well as switches. After a switch, the page
  // finds changes in the storage that aren't its own and must write the whole record.
  for (const [turn, page] of [one, one, other, other, one, other, one].entries()) {
    change(page, `Name ${turn}`);
  }
  other.store.dispatch({ type: 'Device', models: [] });
  other.store.dispatch({ type: 'Device', uniqueDevices: {} });
  other.persistor.flush();
  // The other page has written a record with a new edition. Changes that name the earlier edition
  // would be ignored on a restart.
  change(one, 'Last name');
});

test('unreadable changes are reported, and the record is restored without them', () => {
  const first = start();
  first.persistor.persist();
  first.store.dispatch({ type: 'Device', uniqueDevices: { hub: {} } });
  first.persistor.flush();
  // Cuts off the changes only. The hub is in the whole record, which the flush wrote because there
  // was none before.
  storage.set('persist:Device:changes', '["');

  expect(stored('Device').uniqueDevices).toEqual({ hub: {} });
  expect(sentryCaptureException).toHaveBeenCalledOnce();
});

/**
 * Objects list integer-like names first, in ascending order, wherever they were added. `read`
 * compares JSON texts, so the order of members counts.
 */
const NAMES = ['100000007', '3', 'hub', 'oven', 'state', 'target', 'loaded', 'probes'];

/** Returns a random value of any kind that a slice may contain. */
function createValue({ between, pick }: Dice, depth = 3): unknown {
  // At depth 0 the kind is at most 5, which gives a plain value and ends the recursion.
  const kind = between(0, depth > 0 ? 9 : 5);
  if (kind < 3) return between(0, 9);
  // JSON omits undefined in an object and turns it into null in an array. `read` encodes both
  // sides, so this makes no difference.
  if (kind < 6) return pick([null, undefined, '', 'Beef', true]);
  const values = Array.from({ length: between(0, 4) }, () =>
    createValue({ between, pick } as Dice, depth - 1),
  );
  // The same name may be picked twice, so an object can have fewer members than there are values.
  return kind === 6 ? values : Object.fromEntries(values.map((value) => [pick(NAMES), value]));
}

/** Changes a random part of a value. As in a reducer, unchanged parts remain the same objects. */
function changeValue(value: unknown, dice: Dice): unknown {
  if (typeof value !== 'object' || value === null || Array.isArray(value) || dice.happens(0.1)) {
    return createValue(dice);
  }
  const name = dice.pick([...Object.keys(value), ...NAMES]);
  const { [name]: old, ...others } = value as Record<string, unknown>;
  if (dice.happens(0.2)) return others;
  // Either moves the member to the end, which changes the order but no value, or changes it in
  // place. For a name that isn't there yet, the latter adds a new member.
  return dice.happens(0.2) ? { ...others, [name]: old } : { ...value, [name]: changeValue(old, dice) };
}

test.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'after random changes and interruptions, the app restores its last state (scenario %i)',
  (seed) => {
    const dice = createDice(seed);
    const read = ({ Device, Guided }: State) => [
      JSON.stringify(Device?.uniqueDevices),
      JSON.stringify(Device?.models),
      JSON.stringify(Guided?.activeRecipes),
      JSON.stringify(Guided?.step),
    ];
    const write = storage.write;
    let app = start();
    app.persistor.persist();
    for (let round = 0; round < 300; round += 1) {
      const before = read(app.store.getState());
      for (const [type, field] of [
        ['Device', 'uniqueDevices'],
        ['Device', 'models'],
        ['Guided', 'activeRecipes'],
        ['Guided', 'step'],
      ] as const) {
        if (dice.happens(0.4)) {
          app.store.dispatch({ type, [field]: changeValue(app.store.getState()[type]?.[field], dice) ?? {} });
        }
      }
      const now = read(app.store.getState());
      // In an interrupted round, this is the number of writes that still reach the storage.
      let writings = dice.happens(0.3) ? dice.between(0, 4) : Number.POSITIVE_INFINITY;
      const isEnded = Number.isFinite(writings);
      const phone = vi.spyOn(storage, 'write').mockImplementation((key, value) => {
        writings -= 1;
        // Lost writes are answered with true, so the persistor carries on as if nothing had
        // happened. With `writings` at 1, the first call is written and the second is dropped. A
        // new whole record can thus meet changes of the earlier edition.
        return writings < 0 || write(key, value);
      });
      app.persistor.flush();
      phone.mockRestore();
      // Usually the same app continues after a complete flush, so that changes pile up on one
      // record before the next restart.
      if (!isEnded && dice.happens(0.8)) continue;

      app = start();
      app.persistor.persist();
      const found = read(app.store.getState());
      // The fields are spread over several records, so after an interruption some may be new and
      // others old. Each must match one of the two states completely, never a mixture.
      if (isEnded)
        for (const [index, text] of found.entries()) expect([before[index], now[index]]).toContain(text);
      else expect(found).toEqual(now);
    }
  },
);

import type { Reducer, UnknownAction } from '@reduxjs/toolkit';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getAppState } from '@/platform/appState';
import { sentryCaptureException } from '@/platform/crashReporting';
import { storage } from '@/platform/keyValue';
import { browserStorage } from '@/platform/keyValue/browserStorage';
import { column, type SliceTable } from '@/state/access/sliceTable';
import { createStore } from './createStore';
import { createPersistor } from './persistence';

vi.mock('@/platform/appState', () => ({ getAppState: vi.fn(() => 'active') }));
vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));

type State = Record<string, Record<string, unknown>>;

/** A second in which changes are gathered, and the idle moments in which they are written. */
const WRITTEN_MS = 1100;

/** A slice whose fields are set by dispatching `{ type: <its key>, …fields }`. */
function slice(key: string, initial: object): Reducer {
  return (state = initial, { type, ...fields }: UnknownAction) =>
    type === key ? { ...state, ...fields } : state;
}

const table: SliceTable = {
  App: {
    reducer: slice('App', { introSeen: false, showTabbar: true }),
    actions: {},
    persist: { own: { except: ['showTabbar'] } },
  },
  Auth: {
    reducer: slice('Auth', { user: {} }),
    actions: {},
    persist: { root: true, redact: ['token', 'expires_at'] },
  },
  Device: {
    reducer: slice('Device', { uniqueDevices: {}, scanning: false }),
    actions: {},
    persist: { own: { only: ['uniqueDevices', 'models'] } },
  },
  Guided: {
    reducer: slice('Guided', { activeRecipes: {}, step: 0 }),
    actions: {},
    persist: { root: true, own: { only: ['activeRecipes'] } },
  },
};

function start() {
  const { store } = createStore<State>(column(table, 'reducer'));
  return { store, persistor: createPersistor(store as never, table) };
}

function store(name: string, fields: object) {
  const texts = Object.entries(fields).map(([field, value]) => [field, JSON.stringify(value)]);
  storage.set(`persist:${name}`, JSON.stringify(Object.fromEntries(texts)));
}

function stored(name: string) {
  const texts = Object.entries(JSON.parse(storage.getString(`persist:${name}`) ?? '{}'));
  return Object.fromEntries(texts.map(([field, text]) => [field, JSON.parse(text as string)]));
}

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.mocked(getAppState).mockReturnValue('active');
  vi.clearAllMocks();
  browserStorage.clear();
});

test('what is stored replaces the current fields, and the slice record has the last word', () => {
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

test('a restart gives back the fields that are kept', () => {
  const first = start();
  first.persistor.persist();
  first.store.dispatch({ type: 'Device', uniqueDevices: { hub: { name: 'Kitchen' } }, scanning: true });
  first.store.dispatch({ type: 'Device', models: [{ id: 1 }] });
  first.persistor.flush();

  const second = start();
  second.persistor.persist();

  expect(second.store.getState().Device).toEqual({
    uniqueDevices: { hub: { name: 'Kitchen' } },
    models: [{ id: 1 }],
    scanning: false,
  });
  expect(stored('Device')._persist).toEqual({ version: -1, rehydrated: true });
});

test('readings of a second are written together, and only the record that they change', () => {
  const { store: app, persistor } = start();
  app.dispatch({ type: 'Device', uniqueDevices: { early: {} } });
  vi.advanceTimersByTime(5000);
  expect(storage.getString('persist:Device')).toBeUndefined();
  persistor.persist();
  vi.advanceTimersByTime(WRITTEN_MS);

  const written: string[] = [];
  storage.subscribe((key) => written.push(key));
  for (let reading = 1; reading <= 20; reading++) {
    app.dispatch({ type: 'Device', uniqueDevices: { hub: { reading } } });
    vi.advanceTimersByTime(100);
  }
  app.dispatch({ type: 'Device', scanning: true });
  vi.advanceTimersByTime(5000);

  expect(written).toEqual(['persist:Device', 'persist:Device']);
  expect(stored('Device').uniqueDevices).toEqual({ hub: { reading: 20 } });
});

test('records are written one after the other between frames, and all at once when the app may be ended', () => {
  const { store: app, persistor } = start();
  persistor.persist();
  vi.advanceTimersByTime(WRITTEN_MS);
  const frames: (() => void)[] = [];
  vi.stubGlobal('requestIdleCallback', (task: () => void) => frames.push(task));
  vi.stubGlobal('cancelIdleCallback', (handle: number) => delete frames[handle - 1]);
  const written: string[] = [];
  const stop = storage.subscribe((key) => written.push(key));
  const change = (soup: number) => {
    app.dispatch({ type: 'Device', uniqueDevices: { soup } });
    app.dispatch({ type: 'Guided', activeRecipes: { soup } });
  };

  change(1);
  vi.advanceTimersByTime(WRITTEN_MS);
  expect(written).toEqual([]);
  frames.shift()?.();
  expect(written).toEqual(['persist:root']);
  frames.shift()?.();
  expect(written).toEqual(['persist:root', 'persist:Device']);

  change(2);
  persistor.flush();
  expect(stored('Device').uniqueDevices).toEqual({ soup: 2 });
  expect(stored('Guided').activeRecipes).toEqual({ soup: 2 });
  for (const frame of frames) frame?.();
  expect(stored('Guided').activeRecipes).toEqual({ soup: 2 });

  vi.mocked(getAppState).mockReturnValue('background');
  change(3);
  vi.advanceTimersByTime(WRITTEN_MS);
  expect(stored('Device').uniqueDevices).toEqual({ soup: 3 });
  expect(stored('Guided').activeRecipes).toEqual({ soup: 3 });
  stop();
});

test('secrets never reach the storage, and an older record loses them', () => {
  const user = { user_id: '7', token: 'a', expires_at: 1 };
  store('root', { Auth: { user, signInState: { data: user } } });
  const { store: app, persistor } = start();

  persistor.persist();
  expect(app.getState().Auth?.user).toEqual({ user_id: '7' });
  vi.advanceTimersByTime(WRITTEN_MS);
  expect(stored('root').Auth).toEqual({ user: { user_id: '7' }, signInState: { data: { user_id: '7' } } });

  app.dispatch({ type: 'Auth', user: { user_id: '8', token: 'b' } });
  persistor.flush();
  expect(stored('root').Auth.user).toEqual({ user_id: '8' });
  expect(app.getState().Auth?.user).toEqual({ user_id: '8', token: 'b' });
});

test('requests that ran when the app was closed run no more', () => {
  const request = { data: null, error: null };
  store('root', { Auth: { user: { user_id: '7' }, signInState: { ...request, loading: true } } });
  store('Device', { uniqueDevices: { hub: { otaState: { ...request, loading: true } } } });
  const { store: app, persistor } = start();
  persistor.persist();
  expect(app.getState()).toMatchObject({
    Auth: { user: { user_id: '7' }, signInState: { ...request, loading: false } },
    Device: { uniqueDevices: { hub: { otaState: { ...request, loading: false } } } },
  });
});

test.each(['{"uniqueDevices":"{\\"hub', 'null', '{"uniqueDevices":"{secret}"}'])(
  'a record that can not be read (%s) is reported and counts as absent',
  (text) => {
    storage.set('persist:Device', text);
    store('App', { introSeen: true });
    const { store: app, persistor } = start();

    persistor.persist();

    expect(app.getState()).toMatchObject({ App: { introSeen: true }, Device: { uniqueDevices: {} } });
    expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ extra: { record: 'Device' } }),
    );
    expect(String(vi.mocked(sentryCaptureException).mock.calls[0]?.[0].error)).not.toContain('secret');
  },
);

test('while the storage is full the app goes on, and writes as soon as there is room', () => {
  const { store: app, persistor } = start();
  persistor.persist();
  vi.advanceTimersByTime(WRITTEN_MS);
  const full = vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('quota');
  });
  for (const name of ['a', 'b', 'c']) {
    app.dispatch({ type: 'Device', uniqueDevices: { [name]: {} } });
    vi.advanceTimersByTime(WRITTEN_MS);
  }
  expect(sentryCaptureException).toHaveBeenCalledOnce();

  full.mockRestore();
  app.dispatch({ type: 'App', introSeen: true });
  vi.advanceTimersByTime(WRITTEN_MS);
  expect(stored('Device').uniqueDevices).toEqual({ c: {} });
});

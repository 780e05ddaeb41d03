import { expect, test, vi } from 'vitest';

const phone = vi.hoisted(() => ({
  storage: new Map<string, unknown>(),
  stateListeners: new Set<(state: string) => void>(),
  openedBy: 'torvel://recipes/risotto',
  open: (_link: { url: string }) => {},
}));

vi.mock('react-native', () => ({
  Linking: {
    getInitialURL: async () => phone.openedBy,
    addEventListener(_event: string, listener: typeof phone.open) {
      phone.open = listener;
    },
  },
}));
vi.mock('expo', () => ({
  async reloadAppAsync() {
    phone.stateListeners.clear();
    vi.resetModules();
  },
}));
vi.mock('@/platform/appState', () => ({
  onAppStateChange: (listener: (state: string) => void) => phone.stateListeners.add(listener),
}));
vi.mock('@/platform/keyValue', () => ({
  storage: {
    getBoolean: (key: string) => phone.storage.get(key),
    getString: (key: string) => phone.storage.get(key),
    set: (key: string, value: unknown) => phone.storage.set(key, value),
    remove: (key: string) => phone.storage.delete(key),
  },
}));

const getInitialUrl = async () => (await import('./index.ts')).incomingLinks.getInitialUrl();
const restartApp = async (options?: { isReturn: boolean }) =>
  (await import('../restart/index.ts')).restart.restartApp(options);
function reportState(state: string) {
  for (const listener of phone.stateListeners) listener(state);
}

test('the link that opened the app isn’t followed again after a restart, but the next one is', async () => {
  expect(await getInitialUrl()).toBe(phone.openedBy);
  await restartApp();
  expect([await getInitialUrl(), await getInitialUrl()]).toEqual([undefined, undefined]);

  reportState('background');
  phone.openedBy = 'torvel://basket';
  expect(await getInitialUrl()).toBe(phone.openedBy);
});

test('if a link brings the app back and the app restarts at that moment, the link is followed after the restart', async () => {
  await getInitialUrl();
  const { incomingLinks } = await import('./index.ts');
  incomingLinks.onUrl(() => {});
  reportState('background');
  phone.open({ url: 'torvel://comments/7' });
  reportState('active');
  await restartApp({ isReturn: true });
  expect([await getInitialUrl(), await getInitialUrl()]).toEqual([
    'torvel://comments/7',
    'torvel://comments/7',
  ]);

  reportState('background');
  await restartApp({ isReturn: true });
  expect(await getInitialUrl()).toBeUndefined();
});

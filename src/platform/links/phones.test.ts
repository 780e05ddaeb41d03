import { expect, test, vi } from 'vitest';

const phone = vi.hoisted(() => ({
  storage: new Map<string, unknown>(),
  tellState: (_state: string) => {},
  openedBy: 'torvel://recipes/risotto',
}));

vi.mock('react-native', () => ({ Linking: { getInitialURL: async () => phone.openedBy } }));
vi.mock('expo', () => ({ reloadAppAsync: async () => vi.resetModules() }));
vi.mock('@/platform/appState', () => ({
  onAppStateChange(listener: typeof phone.tellState) {
    phone.tellState = listener;
  },
}));
vi.mock('@/platform/keyValue', () => ({
  storage: {
    getBoolean: (key: string) => phone.storage.get(key),
    set: (key: string, value: unknown) => phone.storage.set(key, value),
    remove: (key: string) => phone.storage.delete(key),
  },
}));

const getInitialUrl = async () => (await import('./index.ts')).incomingLinks.getInitialUrl();

test('the link that opened the app isn’t followed again when the app starts itself anew, and the next one is', async () => {
  expect(await getInitialUrl()).toBe(phone.openedBy);
  const { restart } = await import('../restart/index.ts');
  await restart.restartApp();
  expect([await getInitialUrl(), await getInitialUrl()]).toEqual([undefined, undefined]);

  phone.tellState('background');
  phone.openedBy = 'torvel://basket';
  expect(await getInitialUrl()).toBe(phone.openedBy);
});

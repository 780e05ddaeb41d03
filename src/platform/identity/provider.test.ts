/*
 * Tests how sessions survive a store that can't be read and changes made by other tabs. A fake
 * store stands for the browser's storage, and each page is a new service on top of it. A test
 * closes the store or edits its items, then checks what the service returns and what its sign-out
 * listener hears. Accounts come from a simulator that is started anew for each test.
 */
import { deleteApp, getApp } from 'firebase/app';
import type { Persistence } from 'firebase/auth';
import { beforeEach, expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { startSimulator } from '../../../simulator/server';
import { createAuthService } from './provider';

const ANN = ['ann@example.com', 'secret-one'] as const;
const BEN = ['ben@example.com', 'secret-two'] as const;

/** Simulates a store for the SDK that all tabs of a browser share. */
function openShelf() {
  const items = new Map<string, unknown>();
  const listeners = new Set<() => void>();
  const shelf = {
    isOpen: true,
    items,
    /** Simulates a change by another tab, after which the SDK reads the store again. */
    changeElsewhere(change: () => void) {
      change();
      for (const listener of listeners) listener();
    },
  };
  // The SDK takes a class as its store and creates the instance itself, so the state lives
  // outside, in `shelf`.
  class Store {
    static type = 'LOCAL';
    type = 'LOCAL';
    /**
     * While this is false, the SDK keeps new sessions in the next store of the list, here the one
     * in memory.
     */
    _isAvailable = async () => shelf.isOpen;
    /**
     * Must be a method, unlike its neighbours. The service overrides it in a subclass and calls it
     * through `super`, which doesn't find functions assigned as fields.
     */
    async _get(key: string) {
      // Throwing differs from returning null: null means that no session is stored, while an error
      // leaves the store marked as unread.
      if (!shelf.isOpen) throw new Error('DB_TIMEOUT');
      return items.get(key) ?? null;
    }
    _set = async (key: string, value: unknown) => void items.set(key, value);
    _remove = async (key: string) => void items.delete(key);
    _addListener = (_key: string, listener: () => void) => void listeners.add(listener);
    _removeListener = (_key: string, listener: () => void) => void listeners.delete(listener);
  }
  return { shelf, persistence: Store as unknown as Persistence };
}

function openBrowser() {
  const { shelf, persistence } = openShelf();
  // Pages opened from the same browser share one shelf, so a later page finds the session of an
  // earlier one.
  const openPage = () =>
    createAuthService({
      choosePersistence: (sdk) => [persistence, sdk.inMemoryPersistence],
      signInWithSocial: () => Promise.reject(new Error('not here')),
      isAppleSignInSupported: false,
    });
  return { shelf, openPage };
}

/**
 * Ends the SDK's default app, as leaving the page would. The next page needs this, because it
 * creates an app under the same default name.
 */
const closePage = () => deleteApp(getApp());

beforeEach(async () => {
  const simulator = await startSimulator({ port: 0, database: ':memory:' });
  config.IDENTITY_SIMULATOR_URL = simulator.url;
  return async () => {
    await closePage();
    await simulator.stop();
  };
});

test('a session that can’t be read yet doesn’t count as signed out, and is read as soon as possible', async () => {
  const { shelf, openPage } = openBrowser();
  const { user } = await openPage().createUserWithEmailAndPassword(...ANN);
  await closePage();

  shelf.isOpen = false;
  const page = openPage();
  const ended = vi.fn();
  // Let the time continue. Node.js manages its connections with these timers, and would wait seconds for a free one.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const stop = page.onSignedOut(ended);
  await expect(page.refreshToken(false)).rejects.toThrow('Failed to read the stored session');
  // Both calls share one attempt to open the connection. The first to see the failure discards it,
  // and the next call opens a new one.
  await expect(Promise.all([page.currentUser(), page.signOut()])).rejects.toThrow(
    'Failed to read the stored session',
  );
  shelf.isOpen = true;
  expect((await page.currentUser())?.uid).toBe(user.uid);

  // The listener is still in its pause after the failed read. Advancing by 30,000 ms, the
  // service's retry interval, lets it subscribe. It finds the account and reports nothing until
  // the real sign-out.
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(30_000);
  vi.useRealTimers();
  await page.signOut();
  await vi.waitFor(() => expect(ended.mock.calls).toEqual([[{ isElsewhere: false }]]));
  stop();
});

test('users can sign in even if the store never responds', async () => {
  const { shelf, openPage } = openBrowser();
  shelf.isOpen = false;
  const page = openPage();
  await expect(page.signOut()).rejects.toThrow('Failed to read the stored session');
  // A sign-in doesn't need the stored session, so it works on the connection that `signOut` has
  // just refused. Once an account is present, the unread store no longer blocks `currentUser`.
  const { user } = await page.createUserWithEmailAndPassword(...ANN);
  expect((await page.currentUser())?.uid).toBe(user.uid);
});

test('a sign-out in another tab is reported as such, and an account signed in there stays signed in', async () => {
  const { shelf, openPage } = openBrowser();
  const first = openPage();
  await first.createUserWithEmailAndPassword(...BEN);
  // A copy, because the sign-out below removes the session from the shelf.
  const bens = new Map(shelf.items);
  await first.signOut();

  await first.createUserWithEmailAndPassword(...ANN);
  const ended = vi.fn();
  const stop = first.onSignedOut(ended);
  // The SDK doesn't announce another tab's change beforehand, so the service still remembers its
  // own account. That is how it recognises a sign-out from elsewhere.
  shelf.changeElsewhere(() => shelf.items.clear());
  await vi.waitFor(() => expect(ended.mock.calls).toEqual([[{ isElsewhere: true }]]));

  shelf.changeElsewhere(() => {
    for (const [key, value] of bens) shelf.items.set(key, value);
  });
  // The other account counts as signed out here, since it didn't sign in on this page. The
  // listener is called again, and no token is given out.
  await vi.waitFor(() => expect(ended).toHaveBeenCalledTimes(2));
  expect(await first.refreshToken()).toEqual({ token: undefined });
  await first.signOut();
  // The sign-out found no account of this page, so it left the other tab's session in the store.
  expect(shelf.items).toEqual(bens);
  stop();
});

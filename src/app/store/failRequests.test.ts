/*
 * Runs the real store with a './families' mock that throws until `network.isThere` is set, and
 * checks that a sign-in dispatched before then fails with a message, while another early action
 * still reaches the workers.
 */
import type { Action } from '@reduxjs/toolkit';
import { takeEvery } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { authActionCreators } from '@/state/auth/actions';
import { store } from './store';

const network = vi.hoisted(() => ({ isThere: false, received: [] as string[] }));
vi.mock('./families', () => {
  if (!network.isThere) throw new Error('No network');
  function* listen() {
    yield* takeEvery('*', ({ type }: Action) => void network.received.push(type));
  }
  return { families: { listen } };
});

test("a sign-in fails with a message if the workers can't be loaded, and isn't carried out later", async () => {
  vi.useFakeTimers();
  const { signIn, syncUserDevices } = authActionCreators;
  store.dispatch(syncUserDevices());
  store.dispatch(signIn({ method: 'google' }));
  const readRequest = () => store.getState().Auth.signInState;
  expect(readRequest()?.loading).toBe(true);
  await vi.waitFor(() => expect(readRequest()?.loading).toBe(false));
  expect(readRequest()?.error?.message).toContain('internet connection');
  network.isThere = true;
  await vi.waitFor(() => expect(network.received).toContain(syncUserDevices.type));
  // This check means something only after `syncUserDevices` has arrived, because until the workers
  // run, nothing at all is recorded.
  expect(network.received).not.toContain(signIn.type);
});

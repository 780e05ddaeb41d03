/*
 * Runs the app's side of the phone connection against a real simulator, started anew for each test
 * on a free port with an in-memory database. The first test follows events both ways: merged
 * states, a reply to one phone and the end of a subscription. The second leaves the address empty
 * and expects no web socket.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Simulator, startSimulator } from '../server.ts';

let simulator: Simulator;

beforeEach(async () => {
  simulator = await startSimulator({ port: 0, database: ':memory:' });
});

afterEach(() => simulator.stop());

/** Loads the app's side of the connection, as in a new page. */
async function openPage(url: string) {
  vi.resetModules();
  const page = await import('@/platform/phoneWorld');
  const { config: pageConfig } = await import('@/base/config');
  // Both imports follow the same reset, so this is the config object that the page module reads.
  // It is set before the first listener or event needs a connection.
  pageConfig.PHONE_WORLD_URL = url;
  return page;
}

test('the app receives the current state and its changes, and can send events', async () => {
  const { control: cloud, url } = simulator;
  const { onPhoneEvent, sendToSimulator } = await openPage(`${url.replace('http', 'ws')}/phone`);
  cloud.phones.change('permissions', { camera: 'denied' });
  cloud.phones.change('permissions', { notifications: 'granted' });

  const permissions = vi.fn();
  const push = vi.fn();
  onPhoneEvent('permissions', permissions);
  const stopPush = onPhoneEvent('push', push);
  await vi.waitFor(() =>
    expect(permissions).toHaveBeenCalledWith({ camera: 'denied', notifications: 'granted' }),
  );

  const lateListener = vi.fn();
  onPhoneEvent('permissions', lateListener);
  await vi.waitFor(() => expect(lateListener).toHaveBeenCalledOnce());

  cloud.phones.change('push', { title: 'Done' });
  await vi.waitFor(() => expect(push).toHaveBeenCalledWith({ title: 'Done' }));

  cloud.phones.on('scan', (data, phone) => phone?.sendEvent('push', { title: `found ${data}` }));
  sendToSimulator('scan', 'hub');
  await vi.waitFor(() => expect(push).toHaveBeenLastCalledWith({ title: 'found hub' }));

  stopPush();
  cloud.phones.change('push', { title: 'Unheard' });
  cloud.phones.change('permissions', { camera: 'granted' });
  // Events arrive in the order in which they were sent. Once the second permissions event is here,
  // "Unheard" has already passed, so the count of 2 below ("Done" and "found hub") is final.
  await vi.waitFor(() => expect(lateListener).toHaveBeenCalledTimes(2));
  expect(push).toHaveBeenCalledTimes(2);
});

test('without an address no connection is opened', async () => {
  const socket = vi.spyOn(globalThis, 'WebSocket');
  const { onPhoneEvent, sendToSimulator } = await openPage('');
  onPhoneEvent('url', () => {});
  sendToSimulator('scan', {});
  expect(socket).not.toHaveBeenCalled();
  socket.mockRestore();
});

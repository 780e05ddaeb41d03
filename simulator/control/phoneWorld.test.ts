/*
 * Lets a freshly loaded page module and a newly started simulator talk over a web socket. States
 * set before the page listens must reach it merged, while a push only reaches those who listen at
 * that time. Without an address, neither listening nor telling may open a socket.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Simulator, startSimulator } from '../server.ts';

let simulator: Simulator;

beforeEach(async () => {
  simulator = await startSimulator({ port: 0, database: ':memory:' });
});

afterEach(() => simulator.stop());

/** The browser's side as a freshly loaded page has it. */
async function openPage(url: string) {
  // Without the reset, the import would return the module instance of an earlier test, along with
  // its state.
  vi.resetModules();
  const page = await import('@/platform/phoneWorld');
  const { config: pageConfig } = await import('@/base/config');
  pageConfig.PHONE_WORLD_URL = url;
  return page;
}

test('the app hears what changes and what already holds, and is heard', async () => {
  const { control: cloud, url } = simulator;
  const { onPhoneEvent, tellPhoneWorld } = await openPage(`${url.replace('http', 'ws')}/phone`);
  cloud.phones.change('permissions', { camera: 'denied' });
  cloud.phones.change('permissions', { notifications: 'granted' });

  const permissions = vi.fn();
  const push = vi.fn();
  onPhoneEvent('permissions', permissions);
  const stopPush = onPhoneEvent('push', push);
  await vi.waitFor(() =>
    expect(permissions).toHaveBeenCalledWith({ camera: 'denied', notifications: 'granted' }),
  );

  // This listener joins after the state has arrived, and is still called once with no new change.
  const late = vi.fn();
  onPhoneEvent('permissions', late);
  await vi.waitFor(() => expect(late).toHaveBeenCalledOnce());

  cloud.phones.change('push', { title: 'Done' });
  await vi.waitFor(() => expect(push).toHaveBeenCalledWith({ title: 'Done' }));

  // A listener for "scan" keeps the event from other phones and answers the sender alone: "hub"
  // comes back as "found hub". The phone is undefined for events that the simulator itself causes.
  cloud.phones.on('scan', (data, phone) => phone?.tell('push', { title: `found ${data}` }));
  tellPhoneWorld('scan', 'hub');
  await vi.waitFor(() => expect(push).toHaveBeenLastCalledWith({ title: 'found hub' }));

  stopPush();
  cloud.phones.change('push', { title: 'Unheard' });
  cloud.phones.change('permissions', { camera: 'granted' });
  await vi.waitFor(() => expect(late).toHaveBeenCalledTimes(2));
  expect(push).toHaveBeenCalledTimes(2);
});

test('without an address nothing is opened', async () => {
  const socket = vi.spyOn(globalThis, 'WebSocket');
  const { onPhoneEvent, tellPhoneWorld } = await openPage('');
  onPhoneEvent('url', () => {});
  tellPhoneWorld('scan', {});
  expect(socket).not.toHaveBeenCalled();
  socket.mockRestore();
});

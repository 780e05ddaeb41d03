import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { processActionCreators } from '@/state/process/actions';
import { renderApp } from '@/testing/renderApp';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const probe = (number: number, rest: ProbeRecord = {}): ProbeRecord => ({
  address: `p${number}`,
  number,
  name: `Probe ${number}`,
  is_active: 1,
  battery_level: 80,
  ...rest,
});

/** Opens the drawer for a hub with four probes: one is free, one cooks, one is nearly empty and one is disconnected. */
async function openDrawer({ hub }: { hub?: DeviceRecord } = {}) {
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Device: {
        uniqueDevices: {
          hub: {
            device_id: 'hub',
            category_id: '3',
            is_bt_connected: 1,
            device: { model_number: 'TV12-1-HUB' },
            registered_list: ['p4', 'p2', 'p1', 'p3'],
            ...hub,
          },
        },
        accessories: {
          probes: {
            p1: probe(1),
            p2: probe(2),
            p3: probe(3, { battery_level: 3 }),
            p4: probe(4, { is_active: 0 }),
          },
        },
      },
      Process: { uniqueProcesses: { roast: { sessionId: 'roast', deviceId: 'hub', probe_address: 'p2' } } },
    },
  });
  const onSelectProbes = vi.fn();
  modalPortal.show('SelectProbesDrawer', { deviceId: 'hub', onSelectProbes });
  await expect.element(page.getByRole('button', { name: /Probe 1/ })).toBeVisible();
  return { ...app, onSelectProbes };
}

const card = (name: RegExp) => page.getByRole('button', { name });

test('chosen probes are returned in the order of their numbers, with their nicknames', async () => {
  const { onSelectProbes } = await openDrawer();
  await expect.element(card(/Probe 4/)).toBeDisabled();
  await card(/Probe 3/).click();
  await card(/Continue Anyway/).click();
  await card(/Probe 1/).click();
  await page.getByRole('textbox', { name: 'Add Nickname' }).first().click();
  await userEvent.keyboard('Left');
  await card(/Select Probes/).click();
  await expect
    .poll(() => onSelectProbes.mock.calls)
    .toEqual([
      [
        [
          { address: 'p1', nickname: 'Left', name: 'Probe 1' },
          { address: 'p3', nickname: undefined, name: 'Probe 3' },
        ],
      ],
    ]);
});

test('a probe that is cooking can be chosen after its cook has ended', async () => {
  const { actions, dispatch, onSelectProbes } = await openDrawer();
  await card(/Probe 2/).click();
  await page.getByRole('button', { name: 'End', exact: true }).click();
  await expect.poll(() => actions.filter(processActionCreators.endCook.match)).toHaveLength(1);
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast' }));
  await expect.element(page.getByRole('textbox', { name: 'Add Nickname' })).toBeVisible();
  await card(/Select Probes/).click();
  await expect.poll(() => onSelectProbes.mock.calls[0]?.[0]).toMatchObject([{ address: 'p2' }]);
});

test('a guest with read access can’t end the hub’s cooks', async () => {
  await openDrawer({ hub: { role: 'VIEW' } });
  await card(/Probe 2/).click();
  await expect.element(page.getByText('Probe not available')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'End', exact: true })).not.toBeInTheDocument();
});

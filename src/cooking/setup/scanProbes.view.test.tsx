import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { processActionCreators } from '@/state/process/actions';
import { renderApp } from '@/testing/renderApp';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const probe = (number: number, battery_level = 80): ProbeRecord => ({
  address: `p${number}`,
  number,
  name: `Probe ${number}`,
  battery_level,
});

async function openDrawer({ initial, oven }: { initial?: ProbeRecord; oven?: DeviceRecord } = {}) {
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Device: {
        uniqueDevices: { oven: { device_id: 'oven', category_id: '4', ...oven } },
        accessories: { probes: { p1: probe(1), p2: probe(2), p3: probe(3, 4) } },
      },
      Process: { uniqueProcesses: { roast: { sessionId: 'roast', deviceId: 'hub', probe_address: 'p2' } } },
    },
  });
  const onProbeSelected = vi.fn();
  const onProbeRemoved = vi.fn();
  modalPortal.show('ScanProbesDrawer', {
    deviceId: 'oven',
    initialSelectedProbe: initial,
    estimatedCookingTime: 3600,
    onProbeSelected,
    onProbeRemoved,
  });
  const { startScanProbes, stopScanProbes } = deviceActionCreators;
  return {
    ...app,
    onProbeSelected,
    onProbeRemoved,
    find: (...scanned_probes: string[]) =>
      app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device: { scanned_probes } })),
    scans: () =>
      app.actions.flatMap((action) =>
        startScanProbes.match(action) ? 'start' : stopScanProbes.match(action) ? 'stop' : [],
      ),
  };
}

const card = (name: RegExp) => page.getByRole('button', { name });

test('the oven searches while the drawer is open, and the user can choose a found probe', async () => {
  const { find, scans, onProbeSelected } = await openDrawer();
  await expect.element(page.getByText(/Searching for nearby probes/)).toBeVisible();
  await expect.poll(scans).toEqual(['start']);
  find('p2', 'p1', 'unknown');
  await expect.element(card(/Probe 2.*In Use/)).toBeDisabled();
  await card(/Probe 1/).click();
  expect(onProbeSelected.mock.calls).toEqual([[probe(1)]]);
  await expect.poll(dialogs.getListed).toEqual([]);
  await expect.poll(scans).toEqual(['start', 'stop']);
});

test('a search that was already running isn’t stopped', async () => {
  const { scans } = await openDrawer({
    oven: { system: { probe_scan_notification: 1 }, scanned_probes: ['p1'] },
  });
  await card(/^Back/).click();
  await expect.poll(dialogs.getListed).toEqual([]);
  expect(scans()).toEqual([]);
});

test('a nearly empty probe can be chosen after a warning, unless another cook has taken it', async () => {
  const { dispatch, onProbeSelected } = await openDrawer({ oven: { scanned_probes: ['p3'] } });
  const takeAnyway = async () => {
    await card(/Probe 3/).click();
    await expect.element(page.getByText('Probe 3 Battery Low')).toBeVisible();
  };
  await takeAnyway();
  const processObj = { sessionId: 'ham', deviceId: 'hub', probe_address: 'p3' };
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'ham', processObj }));
  await card(/Continue Anyway/).click();
  await expect.element(card(/Probe 3/)).toBeDisabled();
  expect(onProbeSelected).not.toHaveBeenCalled();

  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'ham' }));
  await expect.element(card(/Probe 3/)).toBeEnabled();
  await takeAnyway();
  await card(/Continue Anyway/).click();
  await expect.poll(() => onProbeSelected.mock.calls.length).toBe(1);
});

test('a removed probe stays in the list', async () => {
  const { onProbeRemoved } = await openDrawer({ initial: probe(1) });
  await card(/Remove Probe/).click();
  expect(onProbeRemoved).toHaveBeenCalledOnce();
  await expect.element(card(/Remove Probe/)).not.toBeInTheDocument();
  await expect.element(card(/Probe 1.*Select$/)).toBeVisible();
});

test('the chosen probe is removed if another cook uses it', async () => {
  const { onProbeRemoved } = await openDrawer({ initial: probe(2) });
  await expect.element(card(/Probe 2/)).toBeDisabled();
  expect(onProbeRemoved).toHaveBeenCalledOnce();
});

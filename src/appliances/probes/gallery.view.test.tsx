/*
 * Supplies the gallery with the four pages about probes, all rendered from the same hub and the
 * same five probes. The probes differ so that the connectivity page has various states to show.
 */
import { beforeEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import type { ScreenName } from '@/navigation/screens';
import type { ProbeRecord } from '@/state/device/types';
import { type Appearance, testGallery } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';

beforeEach(() => page.viewport(360, 640));

/**
 * `probe` is spread last and can replace any default, such as the name or `is_active`.
 */
const createProbe = (number: number, probe: ProbeRecord): ProbeRecord => ({
  address: `p${number}`,
  name: `Sonde ${number}`,
  number,
  model_number: 'TV12-PRD',
  model_variant: `TV12-PRD-0${number}`,
  is_active: 1,
  registered: 1,
  ...probe,
});
/**
 * Three active probes with different readings, one that is docked, and one that is inactive
 * without being docked.
 */
const probes = [
  createProbe(1, { rssi: -90 }),
  createProbe(2, { rssi: -70, name: 'Sonde du rôti de dinde' }),
  createProbe(3, { rssi: -40 }),
  createProbe(4, { is_active: 0, dock_number: 4, battery_level: 40 }),
  createProbe(5, { is_active: 0, model_variant: 'TV12-PRD-01' }),
];

/**
 * Returns the function that renders a view. It ignores the appearance, because its data is the
 * same for each.
 */
const show = (name: ScreenName) => async (_: Appearance) => {
  await renderApp({
    routes: [{ name: 'Main' }, { name, params: { deviceId: 'D' } }],
    state: {
      Device: {
        uniqueDevices: {
          D: {
            category_id: '3',
            is_wifi_connected: 1,
            device: { model_number: 'TV12-4D-HUB', device_name: 'Base de la cuisine' },
            registered_list: probes.map(({ address = '' }) => address),
            docked_list: ['p4'],
          },
        },
        accessories: { probes: Object.fromEntries(probes.map((probe) => [probe.address, probe])) },
      },
    },
  });
  // Waits for the last heading, since the page is opened on top of "Main".
  await expect.element(page.getByRole('heading').last()).toBeVisible();
};

testGallery({
  name: 'probe-pages',
  views: {
    connectivity: show('ProbeConnectivity'),
    management: show('ProbeManagement'),
    certification: show('ProbeRegulatoryCertification'),
    remove: show('RemoveProbes'),
  },
});

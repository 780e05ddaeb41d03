/*
 * Runs a simulated home, with MQTT and the phone replaced by in-process versions, and checks for a
 * hub, a cooker and an oven that a firmware update blocks cooking. The update is first started on
 * the appliance itself and reported by the cloud, then started by the app. The shared start helper
 * tries a cook each time, and its result must agree with what the state's selector reports.
 */
import { expect, test, vi } from 'vitest';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { StatusEnum } from '@/state/device/connectivity';
import { getConnectivity } from '@/state/device/useConnectivity';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import type { Hub } from '../../../../simulator/appliances/hub/hub';
import { changeFirmwareUpdate } from '../../../../simulator/services/firmwareUpdates';

// Vitest hoists these calls above the imports, so each factory has to load its replacement with a
// dynamic import.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const bake = { cooking_method: 'METHOD_BAKE', cooking_time: 600 };
const kinds = {
  hub: {
    find: ({ hubs }: Home) => hubs[0],
    cook: (hub: Hub) => ({ probe_address: hub.probes[0]?.address, cooking_category: 2, target_temp: 135 }),
  },
  cooker: { find: ({ cookers }: Home) => cookers[0], cook: () => ({ cooking_method: 2, cooking_time: 600 }) },
  oven: { find: ({ ovens }: Home) => ovens[0], cook: () => ({ type: 'MANUAL', cooking_methods: [bake] }) },
};

test.each(Object.keys(kinds) as (keyof typeof kinds)[])(
  'while a %s installs firmware, it isn’t offered for a cook and can’t start one',
  async (kind) => {
    const home = await startHomeSimulation(() => 0.5);
    const { find, cook } = kinds[kind];
    const appliance = find(home);
    if (!appliance) throw new Error(`There is no ${kind}`);
    const { id: deviceId, hardware } = appliance;
    await home.pass(5);
    const getStatus = () =>
      getConnectivity(home.getState(), hardware.model_number).getDeviceStatus({ deviceId });
    // Resolves to whether the cook started. Both outcomes are handled as soon as the promise
    // exists, so a refusal that arrives while time passes is not an unhandled rejection.
    async function start() {
      const requestId = getRequestId(createProtocol(hardware.model_number).protocolVersion);
      const isStarted = home
        .dispatch(
          deviceActionCreators.startCookPromise({ deviceId, requestId, data: cook(appliance as Hub) }),
        )
        .then(
          () => true,
          () => false,
        );
      await home.pass(20);
      // Views that wait for the request get the same outcome.
      const outcome = deviceCommandResponseSelector(home.getState(), { deviceId, requestId });
      expect(!outcome?.error).toBe(await isStarted);
      return isStarted;
    }
    // Another phone starts the update.
    appliance.updateFirmware('1.2.9');
    // This attempt comes before the cloud record changes, so the refusal can't depend on that
    // record.
    expect(await start()).toBe(false);
    const started_at = new Date().toISOString();
    changeFirmwareUpdate(home.cloud, deviceId, { ota_status: OtaStatus.LOADING, is_new: true, started_at });
    await home.pass(15);
    expect(getStatus()).toBe(StatusEnum.Updating);
    await home.pass(90);
    expect(getStatus()).toBe(StatusEnum.Available);

    home.dispatch(deviceActionCreators.ota({ deviceId, manifest: { version: '1.3.0' } }));
    await home.pass(10);
    expect([appliance.isUpdating, getStatus()]).toEqual([true, StatusEnum.Updating]);
    // The spy is set only after the update command has gone out, and still calls the real method.
    // An empty list below means that no start command reached the appliance at all.
    const take = vi.spyOn(appliance, 'take');
    expect(await start()).toBe(false);
    expect(take.mock.calls.filter(([name]) => /start|cook/.test(name))).toEqual([]);
    await home.pass(90);
    expect(getStatus()).toBe(StatusEnum.Available);
    // The same data is accepted now, so the refusals above came from the update and not from the
    // cook's settings.
    expect(await start()).toBe(true);
  },
);

import { navigate } from '@/navigation/navigationService';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { renderApp } from '@/testing/renderApp';
import { makeShare, startSharingService } from '@/testing/sharingService';

export const DEVICE_ID = '5a3c0de1-7b52-4c1f-8e0a-91b7c2d4e002';

const ann = { user_id: 'ann', email: 'ann@example.com' };
export const bob = { user_id: 'bob', email: 'bob@example.com' };

const wifi = { is_wifi_connected: 1, network: { ssid: 'Kitchen' } };
const device = { serial_number: 'TV-0000002', hw_version: '1.0', manifest_version: '1.3.0' };

export const applianceRecords = {
  hub: {
    ...wifi,
    category_id: '3',
    device: { ...device, model_number: 'TV12-4D-HUB', device_name: 'Grill Quill' },
    battery: { battery_level: 64 },
    audio: { mute: 1 },
  },
  cooker: {
    ...wifi,
    category_id: '2',
    device: { ...device, model_number: 'TP21-6-WIFI', device_name: 'Big Pot' },
    system: { weight_unit: 1, has_new_update: 1 },
    display: { brightness: 80 },
  },
  oven: {
    ...wifi,
    category_id: '4',
    device: { ...device, model_number: 'TV11', device_name: 'Mini Oven' },
    system: { cavity_light_mode: 2, has_new_update: 1 },
  },
} satisfies Record<string, DeviceRecord>;

type Shares = NonNullable<Parameters<typeof makeShare>[0]>[];

interface Start {
  record: DeviceRecord;
  user?: typeof ann;
  /**
   * Shares of the appliance. Each only contains the fields that differ from the default, in which Ann shares the
   * appliance with Bob.
   */
  shares?: Shares;
  params?: object;
  /** Further fields of the Device slice. */
  state?: object;
}

/** Opens the details of an appliance above the list of appliances. The account also has an oven with the id "other". */
export async function openDetails({ record, user = ann, shares = [], params, state }: Start) {
  const service = await startSharingService(
    shares.map((changes, index) =>
      makeShare({ shared_device_id: `S${index + 1}`, device_id: DEVICE_ID, ...changes }),
    ),
  );
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'ApplianceView' }],
    state: {
      Auth: { user },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Device: { uniqueDevices: { [DEVICE_ID]: record, other: applianceRecords.oven }, ...state },
    },
  });
  navigate('ApplianceDetails', { deviceId: DEVICE_ID, ...params });
  return { ...app, service };
}

/*
 * Supplies the gallery with three views of the drawer: cookers, hubs with probes, and no devices
 * at all. Each view renders a `Kitchen`, which builds a store from the given devices and the
 * shared `probes` and opens the drawer for one device type.
 */
import { NavigationContainer } from '@react-navigation/native';
import { useState } from 'react';
import { View } from 'react-native';
import type { slices } from '@/state/slices';
import { ClientStatus } from '@/state/wifi/types';
import { DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { ConnectivityDrawer } from './ConnectivityDrawer';

const cooker = (device_id: string, device_name: string, isOffline = false) => ({
  device_id,
  category_id: '2',
  is_wifi_required: 1,
  is_wifi_connected: !isOffline,
  device: { model_number: 'TP21-6-WIFI', device_name },
});
const hub = (device_id: string, device_name: string, registered_list: string[], isOffline = false) => ({
  device_id,
  category_id: '3',
  is_bt_connected: !isOffline,
  device: { model_number: 'TV12-4D-HUB', device_name },
  registered_list,
});
const probe = (number: number, rest: object = {}) => ({
  address: `p${number}`,
  number,
  name: `Sonde ${number}`,
  model_variant: 'TV12-4D',
  is_active: 1,
  battery_level: 80,
  ...rest,
});

/**
 * The cook of `busy` appears only in the device's own `state`, because `Kitchen` seeds no process
 * for it.
 */
const cookers = {
  pot: cooker('pot', 'Cuiseur du chalet'),
  busy: { ...cooker('busy', 'Cuiseur de Marie'), state: { session_id: 'rice', gc_link: 1 } },
  away: cooker('away', 'Vieux cuiseur', true),
};
/**
 * Covers the three layouts of a hub: connected with probes, disconnected, and without probes.
 */
const hubs = {
  hub: hub('hub', 'Thermomètre du chalet', ['p1', 'p2', 'p3']),
  away: hub('away', 'Jardin', ['p4'], true),
  bare: hub('bare', 'Garage', []),
};
/**
 * The keys must match the addresses in each `registered_list`. The probes differ so that the list
 * shows a normal one, one with a battery level of 4 and an incompatible one.
 */
const probes = {
  p1: probe(1),
  p2: probe(2, { battery_level: 4 }),
  p3: probe(3, { is_incompatible: 1 }),
  p4: probe(4),
};

function Kitchen({ deviceType, uniqueDevices }: { deviceType: string; uniqueDevices: object }) {
  // The initializer creates the store once per mount, so that rendering again doesn't discard its
  // state.
  const [{ store }] = useState(() =>
    startTestStore<typeof slices>({
      state: {
        Device: { uniqueDevices: uniqueDevices as never, accessories: { probes } as never },
        Wifi: { clientStatus: ClientStatus.CONNECTED },
      },
    }),
  );
  return (
    <DialogStage store={store}>
      <NavigationContainer>
        <View style={{ flex: 1 }}>
          <ConnectivityDrawer isOpen={true} deviceType={deviceType} onDeviceSelected={() => undefined} />
        </View>
      </NavigationContainer>
    </DialogStage>
  );
}

testGallery({
  name: 'connectivity',
  minTexts: 3,
  views: {
    cookers: <Kitchen key="cookers" deviceType="TP21-6-WIFI" uniqueDevices={cookers} />,
    hubs: <Kitchen key="hubs" deviceType="TV12-4D-HUB" uniqueDevices={hubs} />,
    none: <Kitchen key="none" deviceType="TV11" uniqueDevices={{}} />,
  },
});

/*
 * Shows the device settings drawer, several "more" dialogs and the ambient settings drawer as
 * gallery views over one fixed set of device records. Each view is an `Opened` element that starts
 * its own store from these records, renders the dialog stage and then opens a dialog through
 * `modalPortal`. The dialog finds its device by the id passed to it, so that id has to be a key of
 * `uniqueDevices`.
 */
import { NavigationContainer } from '@react-navigation/native';
import { type ReactNode, useEffect, useState } from 'react';
import { afterEach } from 'vitest';
import { AmbientSettingsListItem } from '@/devices/settings/AmbientSettingsListItem';
import { CookControlMoreListEnum as More } from '@/devices/sharing/cookControlMoreList';
import type { slices } from '@/state/slices';
import { ClientStatus } from '@/state/wifi/types';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// Dialogs are opened through the shared `modalPortal` and not as children of a view, so one that
// stayed open could show up in the next test.
afterEach(closeDialogs);

const audio = { mute: 0, volume: 60 };
/**
 * `away` has the model and category of `oven` but no connection flag, `system` or `display`, so it
 * covers a sparse record. `hub` is connected by Bluetooth and muted, and `cooker` has no
 * `device_name`.
 */
const uniqueDevices = {
  oven: {
    category_id: '4',
    is_wifi_connected: 1,
    device: { model_number: 'TV11', manifest_version: '1.2.0' },
    system: { cavity_light_mode: 2, has_new_update: 1 },
    display: { brightness: 80 },
    audio,
  },
  hub: {
    category_id: '3',
    is_bt_connected: 1,
    device: { model_number: 'TV12-4D-HUB', manifest_version: '1.2.0', device_name: 'Thermomètre du chalet' },
    audio: { mute: 1, volume: 20 },
  },
  away: { category_id: '4', device: { model_number: 'TV11', manifest_version: '1.2.0' }, audio },
  cooker: {
    category_id: '2',
    is_wifi_connected: 1,
    device: { model_number: 'TP21-6-WIFI' },
    manifest: {
      description: 'Des minuteries plus précises et un couvercle qui prévient quand il est mal fermé.',
    },
  },
};

function Opened({ open, children }: { open?: () => unknown; children?: ReactNode }) {
  // The initializer function runs once per mount. Calling `startTestStore` directly in the body
  // would start another store on each render and lose the state that the open dialog uses.
  const [{ store }] = useState(() =>
    startTestStore<typeof slices>({
      state: { Device: { uniqueDevices }, Wifi: { clientStatus: ClientStatus.CONNECTED } },
    }),
  );
  // Effects of children run before those of their parent, so the stage is mounted when `open`
  // runs. `void` drops the result, because React would take a returned value for a cleanup
  // function. A new `open` function on a later render would open the dialog again.
  useEffect(() => void open?.(), [open]);
  return (
    <DialogStage store={store}>
      <NavigationContainer>
        <GalleryPage>{children}</GalleryPage>
      </NavigationContainer>
    </DialogStage>
  );
}

const settings = (deviceId: string) => (
  <Opened open={() => modalPortal.show('DeviceSettingsDrawer', { deviceId })} />
);
const more = (
  deviceId: string,
  variant: Parameters<typeof modalPortal.show<'CookControlMoreModal'>>[1]['variant'],
) => <Opened open={() => modalPortal.show('CookControlMoreModal', { deviceId, variant })} />;

testGallery({
  name: 'settings',
  minTexts: 1,
  views: {
    oven: settings('oven'),
    hub: settings('hub'),
    away: settings('away'),
    rename: more('hub', More.ThermometerRename),
    volume: more('hub', More.Volume),
    firmware: more('cooker', More.FirmwareUpdate),
    share: more('cooker', More.ShareAppliance),
    ambient: (
      <Opened
        open={() => modalPortal.show('AmbientSettingsDrawer', { deviceId: 'hub', sectionName: 'more' })}
      >
        <AmbientSettingsListItem deviceId="hub" sectionName="more" />
      </Opened>
    ),
  },
});

/*
 * Builds a test app around one hub and renders the hub's card in it. `startAppWithHub` turns a
 * short description of the hub, its probes and its cooks into store state, `HubScreen` shows the
 * card with that store, and `AppWithHub` joins the two for a single render. The parts of the state
 * refer to each other by generated ids: probe 1 has the address "probe1", and a cook with the key
 * 1 points to that address.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type ReactNode, useState } from 'react';
import { imageAssets } from '@/assets/imageAssets';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { navigationRef } from '@/navigation/navigationService';
import type { DeviceMap, DeviceRecord, ProbeRecord } from '@/state/device/types';
import type { CookProcess } from '@/state/process/types';
import { ClientStatus } from '@/state/wifi/types';
import { DialogStage } from '@/testing/DialogStage';
import { GalleryPage } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { ThermometerApplianceCard } from './ThermometerApplianceCard';

/**
 * By default the same id keys the hub's record, is the `deviceId` of its cooks and selects the
 * card. If they differed, the card would look up another appliance.
 */
export const HUB = 'hub';
const MODEL = 'TV12-4D-HUB';

interface Kitchen {
  hub?: DeviceRecord;
  /** Other appliances of the user, keyed by their id. */
  others?: DeviceMap;
  /** Probes of the hub. They get numbers in this order, and the addresses "probe1", "probe2", … */
  probes?: ProbeRecord[];
  /** Cooks, keyed by the number of their probe. */
  cooks?: Record<number, CookProcess>;
  btState?: string;
  /**
   * Counts as `CONNECTED` when left out.
   */
  clientStatus?: ClientStatus;
  /** Whether hints can appear, as if none had been shown yet. */
  hasHints?: boolean;
}

/** Starts the app with one hub, which is connected over Bluetooth and Wi-Fi. */
export function startAppWithHub({
  hub,
  probes = [],
  cooks = {},
  btState = 'on',
  hasHints,
  ...rest
}: Kitchen = {}) {
  // The defaults come before `...probe`, so a test overrides just the fields it names. The
  // variants repeat after four probes: the fifth has index 4, and 4 % 4 + 1 gives "TV12-PRD-01"
  // again. `time_stamp` is in whole seconds, not milliseconds.
  const records = probes.map((probe, index) => ({
    address: `probe${index + 1}`,
    number: index + 1,
    model_variant: `TV12-PRD-0${(index % 4) + 1}`,
    dock_number: index + 1,
    battery_level: 80,
    time_stamp: Math.floor(Date.now() / 1000),
    ...probe,
  }));
  // The key 2 gives the session "cook2" on "probe2". Nothing checks that this probe exists, and
  // the address isn't taken from `records`, so a probe with an address of its own needs a cook
  // that sets `probe_address` too.
  const processes = Object.entries(cooks).map(([number, cook]) => [
    `cook${number}`,
    {
      sessionId: `cook${number}`,
      deviceId: HUB,
      model_number: MODEL,
      probe_address: `probe${number}`,
      ...cook,
    },
  ]);
  // Overrides are merged one level deep: a `hub` with its own `device` replaces the model number
  // and the name together. A probe whose `dock_number` is overridden with 0 or undefined stays in
  // `registered_list` but drops out of `docked_list`, because `flatMap` removes the empty array.
  return startTestStore({
    state: {
      Device: {
        uniqueDevices: {
          [HUB]: {
            device_id: HUB,
            category_id: SMART_THERMOMETER_CATEGORY,
            device: { model_number: MODEL, device_name: 'Grill' },
            is_wifi_connected: true,
            is_bt_connected: true,
            battery: { battery_level: 60 },
            registered_list: records.map(({ address }) => address),
            docked_list: records.flatMap(({ address, dock_number }) => (dock_number ? address : [])),
            ...hub,
          },
          ...rest.others,
        },
        accessories: { probes: Object.fromEntries(records.map((probe) => [probe.address, probe])) },
      },
      Process: { uniqueProcesses: Object.fromEntries(processes) },
      Bluetooth: { btState },
      Network: { netInfo: { isInternetReachable: true } as never },
      ...(hasHints && { Tooltip: {} }),
      Wifi: { clientStatus: rest.clientStatus ?? ClientStatus.CONNECTED },
    },
  });
}

/**
 * Created once, outside the component. A navigator made during rendering would be a new component
 * type each time, and React would remount its screens.
 */
const Stack = createNativeStackNavigator();

interface HubScreenProps {
  app: ReturnType<typeof startAppWithHub>;
  isShared?: boolean;
  name?: string;
}

/**
 * The container takes the shared `navigationRef`, so code that navigates through that ref acts on
 * this tree. "SetupCookModal" renders nothing; it is there so that navigating to this name finds a
 * route.
 */
export function HubScreen({ app, isShared, name = 'Grill' }: HubScreenProps) {
  return (
    <DialogStage store={app.store}>
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator screenOptions={{ headerShown: false, animation: 'none' }}>
          <Stack.Screen name="CookControlMain">
            {() => (
              <GalleryPage>
                <ThermometerApplianceCard
                  deviceId={HUB}
                  overline={name}
                  image={imageAssets.devices.overhead['TV12-3C-HUB']}
                  isShared={isShared}
                />
              </GalleryPage>
            )}
          </Stack.Screen>
          <Stack.Screen name="SetupCookModal">{() => null}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </DialogStage>
  );
}

/** Starts the app with a hub when this component is first rendered. Shows `children`, or a page with the hub's card. */
export function AppWithHub({
  kitchen,
  children,
}: {
  kitchen?: Kitchen;
  children?: (app: ReturnType<typeof startAppWithHub>) => ReactNode;
}) {
  // The initializer runs for the first render, so later renders keep the same store and what has
  // happened in it. A changed `kitchen` has no effect until the component is mounted anew.
  const [app] = useState(() => startAppWithHub(kitchen));
  return children ? children(app) : <HubScreen app={app} />;
}

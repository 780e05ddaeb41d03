/*
 * Mounts the real `CookControlMain` page with prepared store contents and hands the results to
 * `testGallery` as named views. `Kitchen` supplies what the page needs around it: a store, a
 * navigation container and a stack with a single screen. The views differ in the state they pass,
 * and the records below are the building blocks of those states. The `banner` view needs neither
 * store nor navigation, so it shows the banner on a plain `GalleryPage`.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import {
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { CookControlBanner } from '@/cookControl/banners/CookControlBanner';
import { ClientStatus } from '@/state/wifi/types';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { ActiveFirstCheckbox } from './ActiveFirstCheckbox';
import { CookControlMain } from './CookControlMain';

type State = NonNullable<Parameters<typeof startTestStore>[0]>['state'];
const Stack = createNativeStackNavigator();

function Kitchen({ state, hasStrip = false }: { state: State; hasStrip?: boolean }) {
  // The initializer runs once per mount, so a later change of `state` has no effect; the different
  // `key` of each view forces a new mount. The spread is shallow: a view that passes `App`
  // replaces the whole default, which is why `hub` repeats `deviceInfo`.
  const [app] = useState(() =>
    startTestStore({
      state: {
        App: { deviceInfo: { APP_VERSION: '1.0.0' } },
        Network: { netInfo: { isInternetReachable: true } as never },
        ...state,
      },
    }),
  );
  return (
    <Provider store={app.store}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="CookControlMain" component={CookControlMain} />
        </Stack.Navigator>
      </NavigationContainer>
      {hasStrip && <ActiveFirstCheckbox />}
    </Provider>
  );
}

const cooker = {
  category_id: SMART_COOKER_CATEGORY,
  device: { model_number: 'TP21-6-WIFI', device_name: 'Grande marmite de grand-maman' },
  is_wifi_connected: true,
  role: DeviceAccessRoleEnum.View,
};
const oven = {
  category_id: SMART_TOAF_CATEGORY,
  device: { model_number: 'TV11' },
  is_defer_wifi_onboard: true,
  is_wifi_connected: true,
  device_state: DeviceState.COOKING_SESSION_RUNNING,
};
const hub = { category_id: SMART_THERMOMETER_CATEGORY, device: { model_number: 'TV12-4D-HUB' } };
/**
 * The records are joined by id: this `probe_address` matches the key and `address` in `probes`,
 * and the `deviceId` of cook `C1` matches the key `oven`. Change them together, or the cook loses
 * its probe or appliance. The food is at 120 with a target of 145, so the cook is still under way.
 */
const settings = { probe: { probe_address: 'P1', target_temp: 145 } };
const probes = { P1: { address: 'P1', number: 1, internal_temp: 120, battery_level: 80 } };

testGallery({
  name: 'cookControl',
  minTexts: 3,
  views: {
    nothing: <Kitchen key="nothing" state={{}} />,
    ovenAndCooker: (
      <Kitchen
        key="kitchen"
        hasStrip={true}
        state={{
          Wifi: { clientStatus: ClientStatus.DISCONNECTED },
          Device: { uniqueDevices: { cooker, oven }, accessories: { probes } },
          Process: { uniqueProcesses: { C1: { deviceId: 'oven', cookingSessions: [{ settings }] } } },
        }}
      />
    ),
    brokenRecord: (
      <Kitchen
        key="broken"
        state={{
          Device: { uniqueDevices: { cooker, oven: { ...oven, device: { device_name: {} as never } } } },
        }}
      />
    ),
    hub: (
      <Kitchen
        key="hub"
        state={{
          App: { hasTimeDrift: true, deviceInfo: { APP_VERSION: '1.0.0' } },
          Device: { uniqueDevices: { hub } },
        }}
      />
    ),
    banner: (
      <GalleryPage key="banner">
        <CookControlBanner
          content={{
            title: 'Nouvelles recettes pour le barbecue',
            subtitle: 'Dix façons de fumer une poitrine de boeuf',
            action: { text: 'Découvrir', type: 'link', link: 'https://example.com' },
          }}
        />
      </GalleryPage>
    ),
  },
});

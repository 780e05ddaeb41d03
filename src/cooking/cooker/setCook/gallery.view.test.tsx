/*
 * Hands four views of setting up a cook to `testGallery`: the manual drawer, the dialog that asks
 * for Start, and the calculator's results in two drawer types. `Kitchen` gives each view its own
 * store, navigator and overlay host around the same cooker, "pot". Sample data and the cooker's
 * state are fixed, except in `Waiting`, which changes the state after mounting because the dialog
 * reacts to a change. The callbacks do nothing, so a view stays as it was first drawn.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type ReactNode, useEffect, useState } from 'react';
import { Provider } from 'react-redux';
import { beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { CalculatorResults } from '@/cooking/cooker/results/CalculatorResults';
import { useSliceActions } from '@/state/access/hooks';
import type { CalculatorResultOption } from '@/state/calculator/types';
import type { CookerState, DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { DrawerTypeEnum } from './drawerTypes';
import { SetCookDrawer } from './SetCookDrawer';
import { SetDeviceModal } from './SetDeviceModal';

// Runs before each test, so that a size set by another test can't change how the views wrap.
beforeEach(() => page.viewport(360, 640));

const Stack = createNativeStackNavigator();
const ignore = () => undefined;

/**
 * Each `name`, also that of the subresult, is a key in `result.result_options` below. Rename them
 * together, or an option has no value to show.
 */
const resultOptions: CalculatorResultOption[] = [
  {
    name: 'cooking_time',
    title: 'Temps de cuisson total',
    value_type: 'time',
    subresults: [{ name: 'delay_time', title: 'Dont montée en pression', value_type: 'time' }],
  },
  { name: 'target_temp', title: 'Température cible', value_type: 'temp' },
];
/**
 * `delay_time` is a part of `cooking_time`, as its title says: 600 of the 5400. `remove_temp` has
 * no entry in `resultOptions`.
 */
const result = {
  result_options: {
    name: 'Riz brun',
    icon: 'ico_rice.png',
    cooking_time: 5400,
    delay_time: 600,
    target_temp: 145,
    remove_temp: 145,
  },
  steps: [
    { description: 'Rincez le riz à l’eau froide.' },
    { description: 'Ajoutez l’eau.', data: { weight: 480 } },
  ],
  tip: 'Laissez reposer le riz avant de le servir.',
};
/**
 * The path from the category down to the chosen food. The name doubles as the id, so the names
 * must differ from each other.
 */
const selectedNodes = ['Céréales', 'Riz', 'Riz brun à grains longs'].map((name) => ({ node_id: name, name }));

/**
 * The id must stay equal to the key in `uniqueDevices` and to the `deviceId` that the views pass.
 */
const cooker: DeviceRecord = {
  device_id: 'pot',
  category_id: SMART_COOKER_CATEGORY,
  device: { model_number: 'TP21-6-WIFI', device_name: 'Grande marmite' },
  is_wifi_connected: true,
};

function Kitchen({ state, children }: { state?: CookerState; children: ReactNode }) {
  // The initializer runs once per mount. A store created on every render would lose the update
  // that `Waiting` makes; in return, a later change of the `state` prop has no effect.
  const [{ store }] = useState(() =>
    startTestStore({
      state: {
        Network: { netInfo: { isInternetReachable: true } as never },
        Wifi: { clientStatus: ClientStatus.CONNECTED },
        UserClient: { clientId: 'phone' },
        Device: {
          uniqueDevices: { pot: { ...cooker, state } },
          recordedData: { 7: { startedBy: 'phone' } },
        },
        Calculator: {
          calculatorTypeState: { data: { c1: { device_category_id: 'c1', calculator_type: 'ASC' } } },
          resultOptionsState: { data: { ASC: resultOptions } },
        },
      },
    }),
  );
  // The children need a real screen around them, because hooks such as `useIsFocused` throw
  // outside a navigator.
  return (
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="CookerControl">{() => <OverlayHost>{children}</OverlayHost>}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>
  );
}

/** Shows the dialog with its longest text, which belongs to a pressure cook. */
function Waiting() {
  const { updateDevice } = useSliceActions('Device');
  // The update has to come after the first render. `useSentCook` compares the operating state with
  // the previous one, and without a state the cooker counts as being on standby, so this is the
  // change that it reacts to.
  useEffect(() => {
    updateDevice({
      deviceId: 'pot',
      device: { state: { operating_state: OPERATING_STATE.PENDING_COOKING, session_id: 7 } },
    });
  }, [updateDevice]);
  // No cook is passed, so whether to ask for Start depends on who owns the cooker's session.
  // Session 7 is recorded in `Kitchen` as started by "phone", which is also the client's id.
  return <SetDeviceModal deviceId="pot" />;
}

/**
 * The key differs for each drawer type, so React mounts a new `Kitchen` with a new store if one of
 * these views replaces the other in the same place.
 */
const results = (drawerType: DrawerTypeEnum) => (
  <Kitchen key={drawerType}>
    <DeprecatedDrawer isOpen={true} size="large" customHeader={null} noScrollView={true}>
      <CalculatorResults
        selectedNodes={selectedNodes}
        result={result}
        deviceCategoryId="c1"
        device={cooker}
        drawerType={drawerType}
        setDrawerType={ignore}
        closeDrawer={ignore}
      />
    </DeprecatedDrawer>
  </Kitchen>
);

// Only `quickSet` passes a cooker state. The others begin without one, and `request` gets its
// state from `Waiting`.
testGallery({
  name: 'setCook',
  minTexts: 4,
  views: {
    quickSet: (
      <Kitchen state={{ cooking_method: 1, cooking_time: 900, operating_state: OPERATING_STATE.STANDBY }}>
        <SetCookDrawer
          deviceId="pot"
          drawerType={DrawerTypeEnum.ManualSmartCooker}
          isOpen={true}
          onClosed={ignore}
          handleOpenSetCook={ignore}
        />
      </Kitchen>
    ),
    request: (
      <Kitchen key="request">
        <Waiting />
      </Kitchen>
    ),
    results: results(DrawerTypeEnum.TimesTempsResults),
    steps: results(DrawerTypeEnum.BeforeYouBegin),
  },
});

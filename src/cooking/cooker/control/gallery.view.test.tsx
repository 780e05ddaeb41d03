/*
 * Renders the cooker's control screen in a set of situations for a gallery, and tests that no text
 * is cut on a narrow phone. `Screen` builds a store around one device called "pot" and mounts the
 * real `CookerControl` in a navigator. The `cooking` helper supplies the device's report for a
 * running cook. Cloud requests are answered by the link set below, so the session id alone decides
 * whether other users appear.
 */
import { ApolloLink } from '@apollo/client';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { NEVER, of } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_STATE, PRESSURE_RELEASE } from '@/base/catalogue/cookerCodes';
import { graphqlClient } from '@/cloud/graphql/client';
import type { CookerState, DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { createCookHistoryResponse } from '@/testing/cookHistory';
import { testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { findCutTexts } from '@/testing/textSize';
import { CookerControl } from './CookerControl';

// Four users take part in the cook "party". Other cooks have no users.
graphqlClient.setLink(
  new ApolloLink(({ operationName, variables }) => {
    // Other operations get a stream that neither emits nor completes, so their queries stay
    // pending instead of failing.
    if (operationName !== 'GetSessionsCookingHistory') return NEVER;
    // "Ann" is also the signed-in user in the store below, so the person looking at the screen is
    // among those who joined, not the starter.
    const people = { starter: 'Maximilien', joined: ['Ann', 'Zoé', 'Marc'] };
    return of({
      data:
        variables.session_id === 'party' ? createCookHistoryResponse(people) : { sessionsCookingHistory: [] },
    });
  }),
);
// Runs before each test, so the smaller viewport that the last test sets doesn't carry over to
// another one.
beforeEach(() => page.viewport(360, 640));

const Stack = createNativeStackNavigator();

/**
 * What differs between the views. Omitted fields fall back to the defaults in `Screen`: a
 * connected client, no time drift and a session without other users.
 */
interface Situation {
  device?: DeviceRecord;
  clientStatus?: ClientStatus;
  hasTimeDrift?: boolean;
  sessionId?: string;
}

function Screen({
  device,
  clientStatus = ClientStatus.CONNECTED,
  hasTimeDrift = false,
  sessionId = 'own',
}: Situation) {
  // The initializer runs once per mount, so a re-render keeps the store and later props don't
  // reach it. That is why the views carry different keys: a new key makes React mount a new
  // `Screen` with its own store. `device` is spread last and can override the defaults, as the
  // "away" view does with `is_wifi_connected`.
  const [{ store }] = useState(() =>
    startTestStore({
      state: {
        App: { deviceInfo: { APP_VERSION: '1.0.0' }, hasTimeDrift },
        Network: { netInfo: { isInternetReachable: true } as never },
        Wifi: { clientStatus },
        Device: {
          uniqueDevices: {
            pot: {
              device_id: 'pot',
              category_id: SMART_COOKER_CATEGORY,
              device: { model_number: 'TP21-6-WIFI', device_name: 'Grande marmite de grand-maman' },
              is_wifi_connected: true,
              ...device,
            },
          },
        },
        Process: { uniqueProcesses: { [sessionId]: { deviceId: 'pot' } } },
        Auth: { user: { user_id: 'Ann' } },
      },
    }),
  );
  return (
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="CookerControl">
            {() => <CookerControl route={{ params: { deviceId: 'pot' } }} />}
          </Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>
  );
}

/**
 * A fresh report without errors or warnings. `time_stamp` is in whole seconds, hence the division
 * of `Date.now()` by 1000. `state` is spread last, so a view can replace the 600 s that remain by
 * default.
 */
const cooking = (state: CookerState): Situation => ({
  device: {
    state: { time_stamp: Math.floor(Date.now() / 1000), state_remaining_time: 600, ...state },
    status: { operating_error: 0, operating_warning: 0 },
  },
});
const { COOKING, KEEP_WARM } = OPERATING_STATE;

// The "pressure" view has a set time of 1500 s (25 minutes) with 600 s (10 minutes) left, so the
// two can be told apart on screen. The "elsewhere" view doesn't use `cooking`, so its report has
// no timestamp, remaining time or status.
testGallery({
  name: 'cookerControl',
  minTexts: 3,
  views: {
    standby: <Screen key="standby" />,
    pressure: (
      <Screen
        key="pressure"
        {...cooking({
          operating_state: COOKING,
          cooking_method: COOKING_METHOD.PRESSURE,
          cooking_time: 1500,
          pres_release: PRESSURE_RELEASE.NATURAL,
          pres_level: 1,
          keep_warm: 1,
        })}
      />
    ),
    saute: (
      <Screen
        key="saute"
        {...cooking({
          operating_state: COOKING,
          cooking_method: COOKING_METHOD.SEAR_SAUTE,
          cooking_time: 900,
          temp_level: 2,
          preheat_enabled: 1,
        })}
      />
    ),
    keepWarm: (
      <Screen
        key="keepWarm"
        {...cooking({ operating_state: KEEP_WARM, pres_release: PRESSURE_RELEASE.NATURAL, keep_warm: 1 })}
      />
    ),
    party: (
      <Screen
        key="party"
        sessionId="party"
        {...cooking({
          operating_state: OPERATING_STATE.PREHEATING,
          cooking_method: COOKING_METHOD.SOUS_VIDE,
        })}
      />
    ),
    away: <Screen key="away" device={{ is_wifi_connected: false }} />,
    clock: <Screen key="clock" hasTimeDrift={true} />,
    elsewhere: (
      <Screen
        key="elsewhere"
        device={{ role: DeviceAccessRoleEnum.View, state: { gc_link: 1, operating_state: COOKING } }}
      />
    ),
  },
});

test('on a narrow phone, the whole status is shown', async () => {
  // Must precede the rendering, so that the screen is laid out at this width from the start.
  await page.viewport(320, 568);
  const state = { operating_state: OPERATING_STATE.PREHEATING, cooking_method: COOKING_METHOD.SOUS_VIDE };
  renderView(<Screen {...cooking(state)} />);
  // Waits until the French status text is on screen. Measuring earlier could find no cut texts
  // merely because none were rendered yet.
  await expect.element(page.getByText(/bouton régulateur/)).toBeVisible();
  expect(findCutTexts()).toEqual([]);
});

/*
 * Renders the oven's control screen for the gallery in two states, one without a running process
 * and one in the middle of a cook with its settings sheet open. Each scene builds its own store
 * from a cook report, and the screen reads its state from that store. A view is either an element
 * or, if it needs a press first, a function that renders and then acts.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import { methods, type Report, startOvenCook } from '@/cooking/oven/active/testing';
import { featureFlagActions } from '@/state/featureFlags/slice';
import { processActionCreators } from '@/state/process/actions';
import { testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { SmartToaf } from './SmartToaf';

beforeEach(() => page.viewport(390, 844));

const Stack = createNativeStackNavigator();

interface Scene extends Report {
  isResting?: boolean;
}

function Screen({ isResting = false, ...report }: Scene) {
  // The initializer runs once per mount, so a new render keeps the same store and doesn't start
  // the cook again.
  const [{ store }] = useState(() => {
    const app = startOvenCook(report);
    // The resting scene begins with the same reported cook and then clears its processes.
    if (isResting) app.dispatch(processActionCreators.resetProcesses());
    app.dispatch(featureFlagActions.toggleFlag({ name: 'toafFavorites', enabled: false }));
    return app;
  });
  return (
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="OvenControl">
            {() => <SmartToaf route={{ params: { deviceId: 'oven' } }} />}
          </Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>
  );
}

const airFry = {
  method_id: 'fry',
  cooking_method: 'METHOD_AIR_FRY',
  cooking_time: 600,
  target_cavity_temp: 400,
};
/**
 * The cooking view passes the method id of the second entry, so the cook is at air fry, after
 * bake.
 */
const two = { settings: { cooking_methods: [methods.bake, airFry], keep_warm: true } };

testGallery({
  name: 'ovenControl',
  minTexts: 4,
  views: {
    landing: <Screen key="landing" isResting={true} />,
    // The button is found by its French label, and only while it is collapsed, so the press opens
    // the sheet.
    async cooking() {
      renderView(<Screen cook={{ ...two, method_id: 'fry' }} />);
      // Open the sheet with the settings.
      await page.getByRole('button', { name: /^Réglages/, expanded: false }).click();
    },
  },
});

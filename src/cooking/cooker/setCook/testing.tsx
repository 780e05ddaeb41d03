/*
 * Renders the set-up drawer on a screen of a real navigator, with `PendingStartPrompts` outside
 * the navigator so that it outlives the screen. A test can thus send a cook, leave the screen and
 * check what the app still asks.
 */
import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { renderView } from '@/testing/renderView';
import type { startTestStore } from '@/testing/testStore';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import type { DrawerTypeEnum } from './drawerTypes';
import { PendingStartPrompts } from './PendingStartPrompts';
import { SetCookDrawer } from './SetCookDrawer';

const Stack = createNativeStackNavigator();

function Screen({ route }: { route: { params?: object } }) {
  // Set through `initialParams` in `openSetCookDrawer`.
  const { drawerType } = route.params as { drawerType: DrawerTypeEnum };
  // Starts open and follows the drawer's own requests, so closing and reopening work as they do
  // for a real parent.
  const [isOpen, setOpen] = useState(true);
  return (
    <OverlayHost>
      <SetCookDrawer
        deviceId="pot"
        drawerType={drawerType}
        isOpen={isOpen}
        onClosed={() => setOpen(false)}
        handleOpenSetCook={() => setOpen(true)}
      />
    </OverlayHost>
  );
}

const Home = () => null;

/** Opens the set-up drawer of the cooker "pot" on a screen. Returns a function that leaves the screen. */
export function openSetCookDrawer(app: ReturnType<typeof startTestStore>, drawerType: DrawerTypeEnum) {
  const navigation = createNavigationContainerRef();
  renderView(
    <Provider store={app.store}>
      <OverlayHost>
        <NavigationContainer ref={navigation}>
          <Stack.Navigator>
            <Stack.Screen name="CookerControl" component={Screen} initialParams={{ drawerType }} />
            <Stack.Screen name="Home" component={Home} />
          </Stack.Navigator>
        </NavigationContainer>
        <PendingStartPrompts />
      </OverlayHost>
    </Provider>,
  );
  // Replaces all routes instead of pushing one. A pushed screen would leave `CookerControl`
  // mounted below it, and cleanups that run on leaving, as in `useKeepPendingCook`, wouldn't
  // happen.
  return () => navigation.resetRoot({ routes: [{ name: 'Home' }] });
}

import { NavigationContainer, useIsFocused, useRoute } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { Text, TextInput } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigationRef } from '@/navigation/navigationService';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { handleBackPress } from '@/platform/backButton/index.web';
import { renderView } from '@/testing/renderView';
import { Drawer } from '@/ui/design/controls/drawer/Drawer';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { dialogs } from './dialogs';
import { ModalHost } from './ModalHost';

const Stack = createNativeStackNavigator();

function NavigationLink({ to }: { to: 'Help' | 'Basket' }) {
  const navigation = useAppNavigation();
  return <Text onPress={() => navigation.navigate(to)}>{`Go to ${to}`}</Text>;
}

/**
 * Shows the screen to which the view belongs. The content of a drawer belongs to the screen that renders the drawer.
 */
function Place() {
  const { name } = useRoute();
  return <Text>{`${name}, focused: ${useIsFocused()}`}</Text>;
}

function Home() {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Text onPress={() => setOpen(true)}>Open</Text>
      {isOpen && (
        <Overlay>
          <Place />
          <NavigationLink to="Help" />
        </Overlay>
      )}
    </>
  );
}

test('dialogs and the drawers of screens can navigate to other screens', async () => {
  renderView(
    <ModalHost components={{} as never}>
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator>
          <Stack.Screen name="HomeMain" component={Home} />
          <Stack.Screen name="Help">{() => null}</Stack.Screen>
          <Stack.Screen name="Basket">{() => null}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </ModalHost>,
  );
  const current = () => navigationRef.getCurrentRoute()?.name;
  await page.getByText('Open').click();
  await expect.element(page.getByText('HomeMain, focused: true')).toBeVisible();
  await page.getByText('Go to Help').click();
  await vi.waitFor(() => expect(current()).toBe('Help'));

  dialogs.show(() => <NavigationLink to="Basket" />);
  await page.getByText('Go to Basket').click();
  await vi.waitFor(() => expect(current()).toBe('Basket'));
  dialogs.hideAll();
});

const field = <TextInput accessibilityLabel="Name" />;

test.each([
  ['a drawer', () => <Drawer isOpen={true}>{field}</Drawer>],
  [
    'an older drawer',
    () => (
      <DeprecatedDrawer isOpen={true} title="A drawer">
        {field}
      </DeprecatedDrawer>
    ),
  ],
  [
    'a dialog',
    () => (
      <DeprecatedModal isOpen={true} title="A dialog">
        {field}
      </DeprecatedModal>
    ),
  ],
])('%s is hidden while another page covers the page that opened it, and keeps its input', async (_, Page) => {
  renderView(
    <ModalHost components={{} as never}>
      <NavigationContainer ref={navigationRef}>
        {/* This presentation keeps the page below mounted, like the app's own navigators. */}
        <Stack.Navigator screenOptions={{ presentation: 'transparentModal' }}>
          <Stack.Screen name="HomeMain" component={Page} />
          <Stack.Screen name="Help">{() => <Text>Help</Text>}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </ModalHost>,
  );
  const name = page.getByRole('textbox', { name: 'Name' });
  await name.fill('Sunday roast');
  navigationRef.navigate('Help');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // "Back" must leave the upper page instead of closing something invisible.
  expect(handleBackPress()).toBe(false);
  navigationRef.goBack();
  await expect.element(name).toHaveValue('Sunday roast');
});

import { View } from 'react-native';
import { expect, onTestFinished, vi } from 'vitest';
import { Router } from '@/app/navigation/Router';
import { MainTabs } from '@/app/navigation/tabs/MainTabs';
import { getCurrentRoute, navigationRef, resetRoot } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { replaceScreens } from '@/testing/replaceScreens';
import { startTestStore } from './testStore';

type Options = NonNullable<Parameters<typeof startTestStore>[0]>;
interface Start {
  /**
   * Open screens, the visible one last. For a nested screen, give its navigator with the screen in `params`. For
   * "Main", name a tab in `params` if the test needs the tabs.
   */
  routes: { name: ScreenName; params?: object }[];
  state?: Options['state'];
  families?: Options['families'];
}

const Blank = () => <View />;

/** Opens screens with the app's navigation and dialogs, but without its start-up code. */
export async function renderApp({ routes, ...options }: Start) {
  const hasTabs = routes.some(({ name, params }) => name === SCREENS.MAIN && params);
  replaceScreens({ [SCREENS.INTRO]: Blank, [SCREENS.MAIN]: hasTabs ? MainTabs : Blank });
  const app = startTestStore(options);
  renderView(
    <DialogStage store={app.store}>
      <Router />
    </DialogStage>,
  );
  onTestFinished(closeDialogs);
  await vi.waitFor(() => expect(navigationRef.isReady()).toBe(true));
  resetRoot({ index: routes.length - 1, routes });
  return {
    ...app,
    getScreen: () => getCurrentRoute()?.name,
    getRootScreens: () => (navigationRef.getRootState()?.routes ?? []).map(({ name }) => name),
  };
}

/*
 * Checks that a crash in an overlay is reported but leaves the content beside it on the screen.
 */
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { splash } from '@/platform/splash';
import { recordCrashReports } from '@/testing/crashReports';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { RootOverlays } from './RootOverlays';

test('the screens keep working if an overlay fails while rendering', async () => {
  const crashes = await recordCrashReports();
  splash.hide();
  // The overlays await `splash.usable` before importing their code, so without this none would
  // render and fail.
  splash.markUsable();
  // `null` instead of a list provokes the failure.
  const { store } = startTestStore({ state: { GlobalError: { errors: null as never } } });
  renderView(
    <Provider store={store}>
      <RootOverlays />
      <Text>Dinner</Text>
    </Provider>,
  );
  // Wait for the report first. Otherwise the text could be checked before anything has failed.
  await vi.waitFor(() => expect(crashes.getReports()).not.toHaveLength(0));
  await expect.element(page.getByText('Dinner')).toBeVisible();
});

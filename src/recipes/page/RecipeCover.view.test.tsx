/*
 * Renders the cover with a video that is already started, switches the network from Wi-Fi to
 * cellular, and checks that the video's address keeps its resolution.
 */
import { NavigationContext } from '@react-navigation/native';
import { type ComponentProps, useState } from 'react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { networkActionCreators } from '@/state/network/actions';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
import { RecipeCover } from './RecipeCover';

/**
 * Just enough navigation for useIsFocused: it reports focus, and addListener returns a function
 * because the hook calls the result to unsubscribe.
 */
const screen = { isFocused: () => true, addListener: () => () => undefined } as unknown as NonNullable<
  ComponentProps<typeof NavigationContext.Provider>['value']
>;
const findVideo = () => document.querySelector('video');

/**
 * Keeps isStarted in state and begins with true, so the cover counts the video as running from the
 * first render.
 */
function Recipe() {
  const [isStarted, setStarted] = useState(true);
  return (
    <RecipeCover cover_video="stew" isStarted={isStarted} isOutOfView={false} onStartedChange={setStarted} />
  );
}

test('a playing video doesn’t restart when the phone leaves the Wi-Fi', async () => {
  const app = startTestStore({ state: { Network: { netInfo: { type: 'wifi' } as never } } });
  renderView(
    <Provider store={app.store}>
      <NavigationContext.Provider value={screen}>
        <Recipe />
      </NavigationContext.Provider>
    </Provider>,
  );
  // The player appears only after painting and loading, so this has to poll.
  await expect.poll(() => findVideo()?.src).toContain('720');
  app.dispatch(networkActionCreators.setNetInfo({ type: 'cellular', isInternetReachable: true } as never));
  // Leaves time for the change to reach the page. Checked at once, the old address could pass
  // before the cover had rendered again.
  await nextFrame();
  await nextFrame();
  expect(findVideo()?.src).toContain('720');
});

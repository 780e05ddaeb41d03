/*
 * Tests the rows of the feed in a browser, from what they draw and log to the screen that a press
 * opens. `openHome` renders rows in a navigator with a store of their own and returns that store's
 * tools, so that a test can change the network or look at the dispatched actions. Analytics go to
 * one recorder for the whole file, which is cleared before each test. Checks of what appears poll
 * or wait, as lists and navigation take time, while the scrolling test moves the clock by hand.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { Story } from '@/cloud/graphql/documents/homeFeedTypes';
import { navigationRef } from '@/navigation/navigationService';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { networkActionCreators } from '@/state/network/actions';
import { videoActionCreators } from '@/state/video/actions';
import { DialogStage } from '@/testing/DialogStage';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import { FeedStories } from './recipes/FeedStories';
import { FeedTrailer } from './recipes/FeedTrailer';
import { FeedTrending } from './recipes/FeedTrending';
import { cacheHomeRecipe, createHomeRecipe } from './testing';
import { FeedHowTos } from './videos/FeedHowTos';
import { FeedKitchenInsights } from './videos/FeedKitchenInsights';
import { VideoFlatList } from './videos/VideoFlatList';
import { useVideoFlatList } from './videos/videoListContext';

// Load lazy code first, so that it doesn't use up the tests' time limits.
await Promise.all([
  import('@/ui/shared/video/LegacyVideo'),
  import('./recipes/TrailerVideo'),
  import('@/ui/design/legacy/drawer/DrawerPanel'),
]);

const analytics = recordAnalytics();

const Stack = createNativeStackNavigator();
/**
 * For screens that a test only has to reach: the route is checked, not what the screen shows.
 */
const Blank = () => <View />;

/** Renders rows on the Home screen. They can open other screens. */
function openHome(children: ReactNode) {
  // A new store for each call, so likes and network changes don't carry over to the next test.
  const app = startTestStore();
  renderView(
    <DialogStage store={app.store}>
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="HomeMain">{() => children}</Stack.Screen>
          <Stack.Screen name="Stories" component={Blank} />
          <Stack.Screen name="RecipeOverview" component={Blank} />
        </Stack.Navigator>
      </NavigationContainer>
    </DialogStage>,
  );
  return app;
}

/**
 * Reads the route anew with each call, so a test can poll it until the navigation is done.
 */
const route = () => navigationRef.getCurrentRoute();
/**
 * Finds a control by its role and accessible name, so a test also fails if the control loses its
 * label.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name });

// Resets the size too, because some tests change the height of the page.
beforeEach(async () => {
  analytics.logEvent.mockClear();
  await page.viewport(390, 844);
});
// Runs after a failed test as well. Otherwise the clock replaced in the scrolling test could stay
// in place and hold up the polling of later tests.
afterEach(() => void vi.useRealTimers());

/**
 * Every other row has no video, which an empty id stands for. With heights of 200, a page of 700
 * shows the first three rows and half of the fourth, so 'stew', from 400 to 600, is the lowest
 * video in sight.
 */
const rows = ['soup', '', 'stew', '', 'pie', '', 'cake', '', 'bread'];
const HEIGHT = 200;

/**
 * Writes its state as text, so that the test can read from the page which row plays. The hook runs
 * for rows without a video too, but these never show "plays".
 */
function Row({ id }: { id: string }) {
  const isPaused = useVideoFlatList(id);
  return (
    <View style={{ height: HEIGHT }}>
      <Text>{id && !isPaused ? `plays ${id}` : id}</Text>
    </View>
  );
}

test('the lowest visible video plays, and another one is only chosen when scrolling ends', async () => {
  await page.viewport(390, 3.5 * HEIGHT);
  const onScrollPause = vi.fn();
  renderView(
    <VideoFlatList
      testID="feed"
      data={rows}
      keyExtractor={(_id, index) => String(index)}
      renderItem={({ item }) => <Row id={item} />}
      initialNumToRender={rows.length}
      videoIdExtractor={(id) => id}
      onScrollPause={onScrollPause}
    />,
  );
  const playing = () =>
    page
      .getByText(/^plays/)
      .elements()
      .map(({ textContent }) => textContent);
  await expect.poll(playing).toEqual(['plays stew']);
  // The first call comes with nothing in sight, so a receiver has to cope with empty lists.
  expect(onScrollPause.mock.calls[0]).toEqual([{ viewableItems: [], changed: [] }]);

  const list = page.getByTestId('feed').element();
  // Replaced only now, because the polling above needs the real clock. Animation frames aren't in
  // the list and keep running, so the test can still wait for the page to be drawn.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  // Suppress the browser's own `scrollend` events, so that the test decides when scrolling ends.
  const suppressBrowserEvent = (event: Event) => event.isTrusted && event.stopPropagation();
  // Captured at the window, the event is stopped before it reaches the list. `isTrusted` is false
  // for an event that a script dispatches, so the one sent below gets through.
  window.addEventListener('scrollend', suppressBrowserEvent, true);
  // Registered at once, so the listener goes away even if a later check fails. It is only removed
  // if the capture argument is the same as when it was added.
  onTestFinished(() => window.removeEventListener('scrollend', suppressBrowserEvent, true));
  const onScroll = vi.fn();
  list.addEventListener('scroll', onScroll);
  list.scroll({ top: 1 });
  await waitUntil(() => onScroll.mock.calls.length > 0);
  vi.advanceTimersByTime(50);
  await nextFrame();
  // Counted only here, so that earlier calls, such as the one with empty lists, don't matter for
  // the checks below.
  const before = onScrollPause.mock.calls.length;
  // Now the part from 600 to 1300 is in sight. 'pie', from 800 to 1000, is completely visible, but
  // only half of 'cake', which starts at 1200, so 'pie' is to be chosen next.
  list.scroll({ top: 3 * HEIGHT });
  await waitUntil(() => onScroll.mock.calls.length > 1);
  // A whole second without `scrollend` must not change the choice: time alone doesn't end the
  // scrolling.
  vi.advanceTimersByTime(1000);
  await nextFrame();
  expect(playing()).toEqual(['plays stew']);
  list.dispatchEvent(new Event('scrollend'));
  // The list waits for 50 ms after `scrollend`. At 49 nothing may have changed, and the one that
  // is added below completes the wait.
  vi.advanceTimersByTime(49);
  await nextFrame();
  expect(playing()).toEqual(['plays stew']);
  expect(onScrollPause).toHaveBeenCalledTimes(before);
  vi.advanceTimersByTime(1);
  await waitUntil(() => playing().includes('plays pie'));
  expect(playing()).toEqual(['plays pie']);
  // Exactly one more call, so the end of the scrolling is reported once.
  expect(onScrollPause).toHaveBeenCalledTimes(before + 1);
});

test('the lower of two visible trailers plays, in a resolution that suits the connection', async () => {
  const trailers = ['soup', 'stew'];
  // The rows get only ids, so their recipes must be in the cache before the list is rendered.
  for (const id of trailers) cacheHomeRecipe(createHomeRecipe(id));
  // Tall enough for both cards, whose media areas are each about 347 high at this width.
  await page.viewport(390, 1200);
  const { dispatch } = openHome(
    <VideoFlatList
      data={trailers}
      keyExtractor={(id) => id}
      videoIdExtractor={(id) => id}
      renderItem={({ item }) => (
        <FeedTrailer recipe={{ recipe_id: item }} muted={true} onMute={() => undefined} />
      )}
    />,
  );
  // Reports a connection to the store, with just the type and the generation, on which the
  // trailer's resolution depends.
  const connect = (type: string, cellularGeneration?: string) =>
    dispatch(networkActionCreators.setNetInfo({ type, details: { cellularGeneration } } as never));
  // Shows how many players there are as well: a single address means that only one of the two
  // trailers has a video element.
  const listVideoUrls = () => [...document.querySelectorAll('video')].map(({ src }) => src);

  await expect.poll(listVideoUrls).toEqual(['https://example.com/films/720/stew.mp4']);
  const video = document.querySelector('video') as HTMLVideoElement;
  const play = vi.spyOn(video, 'play');
  const pause = vi.spyOn(video, 'pause');
  // An open modal has to pause the video, and closing it has to start it again. The spies were set
  // on the element before, so they see both calls.
  dispatch(videoActionCreators.setInModal({ inModal: true }));
  await expect.poll(() => pause.mock.calls.length).toBeGreaterThan(0);
  dispatch(videoActionCreators.setInModal({ inModal: false }));
  await expect.poll(() => play.mock.calls.length).toBeGreaterThan(0);

  connect('cellular', '4g');
  await expect.poll(listVideoUrls).toEqual(['https://example.com/films/480/stew.mp4']);
  // On 3g the player is removed, but the card remains, which its share button shows.
  connect('cellular', '3g');
  await expect.poll(listVideoUrls).toEqual([]);
  await expect.element(button('Share: The stew')).toBeVisible();
});

test('a trailer can be liked, and opens its recipe', async () => {
  cacheHomeRecipe(createHomeRecipe('soup'));
  const { actions } = openHome(
    <FeedTrailer recipe={{ recipe_id: 'soup' }} muted={true} onMute={() => undefined} />,
  );
  // The accessible name includes the number of likes, which is 7 for a recipe made without a
  // number of its own.
  await page.getByRole('switch', { name: 'Like: The soup, 7' }).click();
  expect(actions).toContainEqual(
    favoriteActionCreators.likeUnlikeRecipe({ recipeId: 'soup', like: true, byGraphql: true }),
  );
  // Looks for one matching event among all clicks, so other clicks and further attributes don't
  // matter.
  expect(analytics.getEvents('general.click')).toContainEqual(
    expect.objectContaining({
      screen_name: 'HomeMain',
      component_name: 'feed_trailer_like',
      component_content_id: 'soup',
    }),
  );
  // The name of the share button, 'Share: The soup', ends with the title too, so the pattern has
  // several matches. The last one is further down in the card.
  await button(/The soup$/)
    .last()
    .click();
  await expect.poll(route).toMatchObject({ name: 'RecipeOverview', params: { recipeId: 'soup' } });
});

test('cooking videos open in full screen, and a kitchen insight opens its recipe', async () => {
  const openVideo = vi.fn();
  const insight = {
    kitchen_insight_id: 'heat',
    name: 'Heat',
    recipe_id: 'pizza',
    videoSource: { uri: 'https://example.com/720/heat.mp4' },
  };
  openHome(
    <View>
      <FeedHowTos
        howtos={[{ video_id: 'fold', name: 'Fold', photo: '', video: 'https://example.com/fold.mp4' }]}
        openVideo={openVideo}
      />
      <FeedKitchenInsights kitchen_insight={insight} muted={true} openVideo={openVideo} />
      <FeedKitchenInsights
        kitchen_insight={{ ...insight, name: 'Knives', recipe_id: undefined }}
        muted={true}
        openVideo={openVideo}
      />
    </View>,
  );
  await button('Fold').click();
  await button('Into the Kitchen Heat').click();
  // The part of the parameters that both kinds of video have in common.
  const place = { screen_name: 'HomeMain', section_name: 'feed' };
  // The address of the how-to gains a folder for the resolution 720, whereas the source of the
  // insight is handed on as it is. Only the how-to has a `feature_code`.
  expect(openVideo.mock.calls).toEqual([
    [
      {
        source: { uri: 'https://example.com/720/fold.mp4' },
        analyticsParams: {
          type: 'howto',
          id: 'fold',
          name: 'Fold',
          feature_code: 'homepage_feed',
          ...place,
        },
      },
    ],
    [
      {
        source: insight.videoSource,
        analyticsParams: { type: 'kitchen_insight', id: 'heat', name: 'Heat', ...place },
      },
    ],
  ]);

  // Without a recipe id, the insight can still be played but has no "More" button. `elements`
  // doesn't wait, so the line before makes sure that the row is drawn by then.
  await expect.element(button('Into the Kitchen Knives')).toBeVisible();
  expect(button('More: Knives').elements()).toEqual([]);
  await button('More: Heat').click();
  await button('View Recipe').click();
  await expect.poll(route).toMatchObject({ name: 'RecipeOverview', params: { recipeId: 'pizza' } });
});

test('each visible story is logged once, and a press opens the stories at this one', async () => {
  // At a width of 390 only the first two cards are sufficiently in sight, so the other two are
  // logged only after scrolling.
  const stories = ['Monday', 'Tuesday', 'Wednesday', 'Thursday'].map(
    (name): Story => ({
      story_id: name,
      name,
      recipes: [],
      image: null,
      imageSource: { uri: '' },
      recommendation_id: null,
    }),
  );
  openHome(<FeedStories stories={stories} order={2} />);
  // Lists the impressions in the order of logging, so a card that is logged twice would appear
  // twice and fail the comparison.
  const seen = () => analytics.getEvents('general.impression').map((event) => event?.component_content);
  await expect.poll(seen).toEqual(['Monday', 'Tuesday']);
  // Walks up from an element to the nearest one that scrolls sideways. Gives null if there is
  // none.
  const scrolls = (view: Element | null): Element | null =>
    view && getComputedStyle(view).overflowX !== 'auto' ? scrolls(view.parentElement) : view;
  // The browser stops at the end of the list, so 1000 only has to be large enough to get there.
  scrolls(button('Monday').element())?.scroll({ left: 1000 });
  await expect.poll(seen).toEqual(['Monday', 'Tuesday', 'Wednesday', 'Thursday']);
  await button('Thursday').click();
  // Thursday is the fourth story, hence the index 3, and 2 is the `order` given to the row.
  await expect.poll(route).toMatchObject({ name: 'Stories', params: { startingIndex: 3, componentId: 2 } });
});

test('a trending recipe shows the names of its first two tags', async () => {
  openHome(<FeedTrending trending={[createHomeRecipe('pie')]} />);
  // The time is given in seconds and shown in hours and minutes.
  await expect.element(page.getByText('1 hr 5 min')).toBeVisible();
  await expect.element(page.getByText('Dinner')).toBeVisible();
  // `query` looks only once and doesn't wait. This is enough here, because the lines before have
  // waited until the item was drawn.
  expect(page.getByText('Family').query()).toBeNull();
  await button(/The pie/).click();
  await expect.poll(route).toMatchObject({ name: 'RecipeOverview', params: { recipeId: 'pie' } });
});

/*
 * Runs the app in a browser and checks how stories load, play, turn and close. A replaced Apollo
 * link answers the queries with the recipes built here, and their videos share one long silent
 * sound, told apart by the recipe id at the end of the address. The helpers read those addresses
 * from the page to find which videos exist and which one plays. Before each test, the cache is
 * emptied and the service is up again, and the test then starts the app through open. Loading,
 * focus and movement take time, so many checks poll instead of reading a value once.
 */
import { ApolloLink } from '@apollo/client';
import { Observable } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import { navigate } from '@/navigation/navigationService';
import { networkActionCreators } from '@/state/network/actions';
import { startMouseDrag } from '@/testing/finger';
import { appearances, findLayoutFaults, setAppearance } from '@/testing/gallery';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { createSilentSound } from '@/testing/silentSound';
import { disableAnimations } from '@/testing/stillPage';
import { awaitStableValue } from '@/testing/waitUntil';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// Load lazy code first, so that it doesn't use up the tests' time limits.
await import('./Stories');

/** Length of each video, in seconds. Long enough that no video ends during a test, even on a slow machine. */
const SECONDS = 300;
const videoUrl = createSilentSound(SECONDS);

/**
 * The part after "#" gives each recipe its own address for the same sound, and getId reads the id
 * back from it. The soup has no trailer, so it stands for a recipe without a video.
 */
const createRecipe = (id: string) => ({
  __typename: 'Recipe',
  recipe_id: id,
  cover_photo: null,
  cover_trailer: id === 'soup' ? null : `${videoUrl}#/${id}`,
  total_likes: 4,
  name: `A ${id}`,
  device_used: null,
  difficulty_level: null,
  total_time: null,
  tags: [],
  liked: false,
  profiles: [],
});
const createStory = (name: string, ...recipes: string[]) => ({
  __typename: 'Story',
  story_id: name,
  name,
  recipes: recipes.map(createRecipe),
  image: null,
  recommendation_id: name,
});
/**
 * The tests depend on this order. Sundays, at index 2, has a neighbour on both sides and begins
 * with the soup, so its first video is the roast. Sweets is last, so moving on from its cake
 * leaves the stories.
 */
const stories = [
  createStory('Mornings', 'bagel'),
  createStory('Evenings', 'pizza', 'curry'),
  createStory('Sundays', 'soup', 'roast', 'stew'),
  createStory('Sweets', 'cookies', 'cake'),
];

/**
 * Long texts and a large number of likes for the layout test. The recipes given here replace the
 * empty list that createStory returns.
 */
const longStory = {
  ...createStory('Slow Sundays with the Whole Family at One Table'),
  recipes: [
    {
      ...createRecipe('roast'),
      name: 'Roast Chicken with Lemon, Thyme and Crisp Rosemary Potatoes',
      total_likes: 12345,
      profiles: [
        {
          __typename: 'ProfileRecipe',
          profile_recipe_id: 'author',
          profile: {
            __typename: 'Profile',
            user_id: 'ann',
            username: 'Ann of the Torvel Kitchen',
            display_picture: null,
          },
        },
      ],
    },
  ],
};

/**
 * The link reads this flag at each request, so a test can cut and restore the service while the
 * app is running.
 */
const service = { isDown: false };
beforeEach(async () => {
  service.isDown = false;
  // Without this, a query could be answered from the cache with data of an earlier test and never
  // reach the link.
  await graphqlClient.clearStore();
  const responses: Record<string, (variables: { order?: number; recipe_id?: string }) => object> = {
    // Order 2 gets the four short stories, and any other order gets the long one. This is why the
    // layout test opens component 3 and the others use 2.
    GetStoriesComponent: ({ order }) => ({
      storiesComponent: {
        __typename: 'StoryComponent',
        order,
        stories: order === 2 ? stories : [longStory],
      },
    }),
    GetHomeRecipe: ({ recipe_id = '' }) => ({ recipe: createRecipe(recipe_id) }),
  };
  graphqlClient.setLink(
    new ApolloLink(({ operationName = '', variables }) =>
      service.isDown
        ? new Observable((observer) => observer.error(new Error('The line is dead')))
        : new Observable((observer) => {
            observer.next({ data: responses[operationName]?.(variables) });
            observer.complete();
          }),
    ),
  );
});

/**
 * With params, Stories lies on top of Main, so closing it must show Main. Without params, the app
 * starts on Main alone.
 */
const open = (params?: object) =>
  renderApp({
    routes: [{ name: 'Main' }, ...(params ? [{ name: 'Stories' as const, params }] : [])],
    state: {
      Auth: { user: { user_id: 'zoe', first_name: 'Zoé' } },
      Network: { netInfo: { type: 'wifi', isInternetReachable: true } as never },
    },
  });

const button = (name: string) => page.getByRole('button', { name, exact: true });
const heading = (name: string) => page.getByRole('heading', { name, exact: true });
/**
 * An address that ends in "#/roast" gives "roast". Without a video the result is undefined, so a
 * poll simply tries again.
 */
const getId = (video?: HTMLVideoElement) => video?.src.split('/').at(-1);
const listVideos = () => [...document.querySelectorAll('video')];
const listVideoIds = () => listVideos().map(getId);
const findPlayingVideo = () => listVideos().find(({ paused }) => !paused);
const expectPlaying = (id: string) => expect.poll(() => getId(findPlayingVideo())).toBe(id);

test('the story on the screen loads all its videos, and the stories next to it load one each', async () => {
  await open({ componentId: 2, startingIndex: 2 });
  await expect.element(heading('Sundays')).toBeVisible();
  await expectPlaying('roast');
  // The list is in page order. Sundays contributes both of its videos, while its neighbours
  // contribute just their current ones: curry and cake are absent. Bagel is absent too, because
  // Mornings is two pages away.
  await expect.poll(listVideoIds).toEqual(['pizza', 'roast', 'stew', 'cookies']);
});

test('pages can be turned in both directions and keep their video, and the last one returns to the previous screen', async () => {
  const { getScreen } = await open({ componentId: 2, startingIndex: 2 });
  await expectPlaying('roast');
  await button('Next').click();
  await expectPlaying('stew');
  await button('Next').click();
  await expect.element(heading('Sweets')).toBeVisible();
  await expectPlaying('cookies');
  // The focus moves shortly after the video has started.
  await expect.element(heading('Sweets')).toHaveFocus();
  // Going back from the first video of Sweets shows the stew, not the roast, because Sundays has
  // kept its place.
  await userEvent.keyboard('{ArrowLeft}');
  await expectPlaying('stew');
  await expect.element(heading('Sundays')).toHaveFocus();
  await userEvent.keyboard('{ArrowRight}');
  await expectPlaying('cookies');
  await expect.element(heading('Sweets')).toHaveFocus();
  // Moves the focus off the heading before the next video starts by itself.
  await userEvent.keyboard('{Tab}');
  await expect.element(heading('Sweets')).not.toHaveFocus();
  // Jumps to 299.9 of 300 seconds, so that the video ends by itself a moment later and the next
  // one must follow without a click.
  (findPlayingVideo() as HTMLVideoElement).currentTime = SECONDS - 0.1;
  await expectPlaying('cake');
  await button('Next').click();
  await expect.poll(getScreen).toBe('Main');
});

test('a drag of 100 points springs back, one of 101 points closes the stories', async () => {
  const { getScreen } = await open({ componentId: 2 });
  await expectPlaying('bagel');
  const next = button('Next').element();
  const top = () => next.getBoundingClientRect().top;
  // The resting position has to be measured after the page has stopped moving, since both drags
  // are compared with it.
  const rest = await awaitStableValue(top);
  // Stop the timer of the long press: on a slow machine, the finger rests for too long before it moves.
  holdTimers(200);
  // Registered before the first drag, so that the mocks are also restored if an expectation fails.
  onTestFinished(() => void vi.restoreAllMocks());
  const drag = async (distance: number) => {
    const finger = await startMouseDrag(next);
    // The first movement only starts the drag. The distance counts from this point.
    await finger.moveTo(0, 30);
    // For a distance of 100 the finger goes from 30 to 130, and the page is expected 100 below its
    // rest.
    await finger.moveTo(0, 30 + distance);
    await expect.poll(top).toBeCloseTo(rest + distance, 0);
    // Checked before the finger lifts, because the video must be paused during the drag itself.
    await expect.poll(findPlayingVideo).toBeUndefined();
    await finger.lift();
  };
  // The shorter drag comes first, as the longer one closes the screen and leaves nothing to drag.
  await drag(100);
  expect(await awaitStableValue(top)).toBe(rest);
  await expectPlaying('bagel');
  await drag(101);
  await expect.poll(getScreen).toBe('Main');
});

test('the bar shows the progress of the video, and a held finger or a dialog pauses both', async () => {
  await open({ componentId: 2, startingIndex: 1 });
  await expectPlaying('pizza');
  (findPlayingVideo() as HTMLVideoElement).currentTime = SECONDS / 2;
  const bar = () => page.getByTestId('videoProgress').nth(1).element();
  // Measures how far the bar's right edge has come within its parent, as a share of the parent's
  // width. Halfway through, at 150 of 300 seconds, this is about 0.5.
  const getProgress = () => {
    const { left, right } = (bar().parentElement as Element).getBoundingClientRect();
    return (bar().getBoundingClientRect().right - left) / (right - left);
  };
  await expect.poll(getProgress).toBeGreaterThan(0.49);
  // The upper limit is loose because the video keeps playing: 0.9 would be reached only at 270
  // seconds. It still rules out a bar that is simply full.
  expect(getProgress()).toBeLessThan(0.9);
  const finger = await startMouseDrag(button('Next').element());
  await expect.poll(findPlayingVideo).toBeUndefined();
  await finger.lift();
  // A long press isn't a tap, so the same video continues.
  await expectPlaying('pizza');
  // Open the dialog of a running cook, which pauses the video.
  const { modalID } = modalPortal.show('InfoModal', { title: 'The roast is done', description: '' });
  await expect.poll(findPlayingVideo).toBeUndefined();
  dialogs.hide(modalID);
  await expectPlaying('pizza');
});

test('with reduced motion, stories closed with the browser’s back button stay closed', async () => {
  disableAnimations();
  const { getScreen } = await open();
  await expect.poll(getScreen).toBe('Main');
  // Identifies the history entry of Main. Opening the stories must add another entry, and going
  // back must end on this one, which shows that closing them has not left a new entry on top.
  const { id } = history.state;
  navigate('Stories', { componentId: 2 });
  await expectPlaying('bagel');
  expect(history.state.id).not.toBe(id);
  history.back();
  await expect.poll(getScreen).toBe('Main');
  await expect.poll(() => history.state.id).toBe(id);
});

test('the story of a shared recipe ends on the recipe’s page', async () => {
  const { getRootScreens } = await open({ recipeId: 'stew' });
  await expectPlaying('stew');
  await button('Next').click();
  // Stories is missing from the list because the recipe's page replaces it, so going back from
  // there leads to Main.
  await expect.poll(getRootScreens).toEqual(['Main', 'RecipeOverview']);
});

test('a recipe without a video opens its page at once', async () => {
  const { getRootScreens } = await open({ recipeId: 'soup' });
  await expect.poll(getRootScreens).toEqual(['Main', 'RecipeOverview']);
});

test('stories that can’t load can be closed, and they appear when the connection is back', async () => {
  // Must be set before the app opens, or the first request would succeed.
  service.isDown = true;
  const { dispatch, getScreen } = await open({ componentId: 2 });
  await expect.element(heading('Stories')).toBeVisible();
  await expect.element(button('Close')).toBeVisible();
  const setOnline = (isInternetReachable: boolean) =>
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable } as never));
  // The app starts with the internet reachable, so it has to go offline first for the later change
  // to count as a return.
  setOnline(false);
  await expect.element(page.getByText(/check your internet connection/)).toBeVisible();
  // The service recovers before the connection is reported, so that a request sent on reconnecting
  // gets an answer.
  service.isDown = false;
  setOnline(true);
  await expect.element(heading('Mornings')).toBeVisible();
  await button('Close').click();
  await expect.poll(getScreen).toBe('Main');
});

test.each(appearances)('the longest names fit, $theme, text size $size', async (appearance) => {
  setAppearance(appearance);
  await open({ componentId: 3, headerTitle: 'What shall we cook for dinner tonight?' });
  await expect.element(heading('HELLO, ZOÉ')).toBeVisible();
  expect(await findLayoutFaults('stories', appearance)).toEqual([]);
  // A ratio of 1 requires the whole button to be inside the viewport, not just a part of it.
  await expect.element(button(longStory.recipes[0]?.name ?? '')).toBeInViewport({ ratio: 1 });
});

import { ApolloLink } from '@apollo/client';
import { Observable } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import { navigate } from '@/navigation/navigationService';
import { networkActionCreators } from '@/state/network/actions';
import { putFinger } from '@/testing/finger';
import { looks, setLook, takePicture } from '@/testing/gallery';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { askForLessMotion } from '@/testing/rest';
import { makeSilence } from '@/testing/silence';
import { settle } from '@/testing/waitUntil';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// Loaded before the tests' patience counts.
await import('./Stories');

/** No film ends by itself while a busy machine goes on. */
const SECONDS = 300;
const film = makeSilence(SECONDS);

const writeRecipe = (id: string) => ({
  __typename: 'Recipe',
  recipe_id: id,
  cover_photo: null,
  cover_trailer: id === 'soup' ? null : `${film}#/${id}`,
  total_likes: 4,
  name: `A ${id}`,
  device_used: null,
  difficulty_level: null,
  total_time: null,
  tags: [],
  liked: false,
  profiles: [],
});
const writeStory = (name: string, ...recipes: string[]) => ({
  __typename: 'Story',
  story_id: name,
  name,
  recipes: recipes.map(writeRecipe),
  image: null,
  recommendation_id: name,
});
const stories = [
  writeStory('Mornings', 'bagel'),
  writeStory('Evenings', 'pizza', 'curry'),
  writeStory('Sundays', 'soup', 'roast', 'stew'),
  writeStory('Sweets', 'cookies', 'cake'),
];

const longStory = {
  ...writeStory('Slow Sundays with the Whole Family at One Table'),
  recipes: [
    {
      ...writeRecipe('roast'),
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

const service = { isDown: false };
beforeEach(async () => {
  service.isDown = false;
  await graphqlClient.clearStore();
  const answers: Record<string, (variables: { order?: number; recipe_id?: string }) => object> = {
    GetStoriesComponent: ({ order }) => ({
      storiesComponent: {
        __typename: 'StoryComponent',
        order,
        stories: order === 2 ? stories : [longStory],
      },
    }),
    GetHomeRecipe: ({ recipe_id = '' }) => ({ recipe: writeRecipe(recipe_id) }),
  };
  graphqlClient.setLink(
    new ApolloLink(({ operationName = '', variables }) =>
      service.isDown
        ? new Observable((observer) => observer.error(new Error('The line is dead')))
        : new Observable((observer) => {
            observer.next({ data: answers[operationName]?.(variables) });
            observer.complete();
          }),
    ),
  );
});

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
const getId = (video?: HTMLVideoElement) => video?.src.split('/').at(-1);
const films = () => [...document.querySelectorAll('video')];
const listFilms = () => films().map(getId);
const playing = () => films().find(({ paused }) => !paused);
const seePlaying = (id: string) => expect.poll(() => getId(playing())).toBe(id);

test('the stories beside the one on the screen have one film ready, and it has all', async () => {
  await open({ componentId: 2, startingIndex: 2 });
  await expect.element(heading('Sundays')).toBeVisible();
  await seePlaying('roast');
  await expect.poll(listFilms).toEqual(['pizza', 'roast', 'stew', 'cookies']);
});

test('pages turn forward and back, keep the segment they were left at, and end where they were opened', async () => {
  const { getScreen } = await open({ componentId: 2, startingIndex: 2 });
  await seePlaying('roast');
  await button('Next').click();
  await seePlaying('stew');
  await button('Next').click();
  await expect.element(heading('Sweets')).toBeVisible();
  await seePlaying('cookies');
  // The focus follows a moment after the film.
  await expect.element(heading('Sweets')).toHaveFocus();
  await userEvent.keyboard('{ArrowLeft}');
  await seePlaying('stew');
  await expect.element(heading('Sundays')).toHaveFocus();
  await userEvent.keyboard('{ArrowRight}');
  await seePlaying('cookies');
  (playing() as HTMLVideoElement).currentTime = SECONDS - 0.1;
  await seePlaying('cake');
  await button('Next').click();
  await expect.poll(getScreen).toBe('Main');
});

test('a drag of 100 points returns, one of 101 leaves', async () => {
  const { getScreen } = await open({ componentId: 2 });
  await seePlaying('bagel');
  const next = button('Next').element();
  const top = () => next.getBoundingClientRect().top;
  const rest = await settle(top);
  // On a busy machine the finger rests before it moves, which would hold the film.
  holdTimers(200);
  onTestFinished(() => void vi.restoreAllMocks());
  const drag = async (distance: number) => {
    const finger = await putFinger(next);
    // There it begins to follow.
    await finger.moveTo(0, 30);
    await finger.moveTo(0, 30 + distance);
    await expect.poll(top).toBeCloseTo(rest + distance, 0);
    await expect.poll(playing).toBeUndefined();
    await finger.lift();
  };
  await drag(100);
  expect(await settle(top)).toBe(rest);
  await seePlaying('bagel');
  await drag(101);
  await expect.poll(getScreen).toBe('Main');
});

test('the bar is as far as the film, and a finger that stays holds both, as does a dialog', async () => {
  await open({ componentId: 2, startingIndex: 1 });
  await seePlaying('pizza');
  (playing() as HTMLVideoElement).currentTime = SECONDS / 2;
  const bar = () => page.getByTestId('filmProgress').nth(1).element();
  const getProgress = () => {
    const { left, right } = (bar().parentElement as Element).getBoundingClientRect();
    return (bar().getBoundingClientRect().right - left) / (right - left);
  };
  await expect.poll(getProgress).toBeGreaterThan(0.49);
  expect(getProgress()).toBeLessThan(0.9);
  const finger = await putFinger(button('Next').element());
  await expect.poll(playing).toBeUndefined();
  await finger.lift();
  // That was no tap.
  await seePlaying('pizza');
  // What a cook asks for comes first.
  const { modalID } = modalPortal.show('InfoModal', { title: 'The roast is done', description: '' });
  await expect.poll(playing).toBeUndefined();
  dialogs.hide(modalID);
  await seePlaying('pizza');
});

test("stories that the browser's back button has left don't come back, where people want less motion", async () => {
  askForLessMotion();
  const { getScreen } = await open();
  await expect.poll(getScreen).toBe('Main');
  const { id } = history.state;
  navigate('Stories', { componentId: 2 });
  await seePlaying('bagel');
  expect(history.state.id).not.toBe(id);
  history.back();
  await expect.poll(getScreen).toBe('Main');
  await expect.poll(() => history.state.id).toBe(id);
});

test('a shared recipe ends on its page', async () => {
  const { getRootScreens } = await open({ recipeId: 'stew' });
  await seePlaying('stew');
  await button('Next').click();
  await expect.poll(getRootScreens).toEqual(['Main', 'RecipeOverview']);
});

test('a recipe without a film is shown at once', async () => {
  const { getRootScreens } = await open({ recipeId: 'soup' });
  await expect.poll(getRootScreens).toEqual(['Main', 'RecipeOverview']);
});

test('a person who waits for stories in vain can leave, and sees them when the line is back', async () => {
  service.isDown = true;
  const { dispatch, getScreen } = await open({ componentId: 2 });
  await expect.element(heading('Stories')).toBeVisible();
  await expect.element(button('Close')).toBeVisible();
  const setOnline = (isInternetReachable: boolean) =>
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable } as never));
  setOnline(false);
  await expect.element(page.getByText(/check your internet connection/)).toBeVisible();
  service.isDown = false;
  setOnline(true);
  await expect.element(heading('Mornings')).toBeVisible();
  await button('Close').click();
  await expect.poll(getScreen).toBe('Main');
});

test.each(looks)('the longest names fit, $theme, text size $size', async (look) => {
  setLook(look);
  await open({ componentId: 3, headerTitle: 'What shall we cook for dinner tonight?' });
  await expect.element(heading('HELLO, ZOÉ')).toBeVisible();
  expect(await takePicture('stories', look)).toEqual([]);
  await expect.element(button(longStory.recipes[0]?.name ?? '')).toBeInViewport({ ratio: 1 });
});

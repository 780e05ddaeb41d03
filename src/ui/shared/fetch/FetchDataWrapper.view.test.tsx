/*
 * Renders `FetchDataWrapper` in a real page and checks which of three texts is visible: loader,
 * content or error. `open` keeps the request state in a closure, and the function that it returns
 * replaces the state and tells the page, as a store would. `expectView` then waits for the result.
 * Tests that start with an error play a second visit to the screen, tests that start with
 * `loading: true` a first one.
 */
import { lazy, type ReactNode, useSyncExternalStore } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { recordCrashReports } from '@/testing/crashReports';
import { renderView } from '@/testing/renderView';
import { setMotionPreference } from '@/testing/stillPage';
import { startTestStore } from '@/testing/testStore';
import { FetchDataWrapper, type FetchState } from './FetchDataWrapper';

/**
 * Set up once for all tests here, so the reports must be forgotten before each test. Otherwise the
 * exact comparisons below would also see errors that other tests caused on purpose.
 */
const crashes = await recordCrashReports();
beforeEach(crashes.forget);

const answers = ['Why does my probe blink?'];
const failure = { code: 500, message: 'The service is down' };

const views = { loader: 'Loading answers', content: answers[0] ?? '', error: 'No answers' };
const expectView = async (name: keyof typeof views) => {
  // Also checks that the other two views are gone, so a loader that stays beside the content fails
  // the test. `expect.element` tries again for a while, which leaves time for a fade.
  for (const [other, text] of Object.entries(views)) {
    const view = expect.element(page.getByText(text));
    await (other === name ? view.toBeVisible() : view.not.toBeInTheDocument());
  }
};

interface PageProps {
  isAnimated?: boolean;
  load?: () => void;
  content?: ReactNode;
  /**
   * `get` must return the same object until the state changes. `useSyncExternalStore` compares the
   * results by identity, and a new object for each call would make it render endlessly.
   */
  request: { get: () => FetchState; subscribe: (onChange: () => void) => () => void };
}

function HelpPage({ isAnimated = true, content = <Text>{views.content}</Text>, load, request }: PageProps) {
  return (
    <FetchDataWrapper
      fetchState={useSyncExternalStore(request.subscribe, request.get)}
      isAnimated={isAnimated}
      load={load}
      LoaderComponent={<Text>{views.loader}</Text>}
      ErrorComponent={<Text>{views.error}</Text>}
    >
      {content}
    </FetchDataWrapper>
  );
}

/** Opens a help page. Returns a function that changes the state of its request. */
function open(initial: FetchState, props: Omit<PageProps, 'request'> = {}) {
  let state = initial;
  let notifyPage = () => {};
  const subscribe = (onChange: () => void) => {
    notifyPage = onChange;
    return () => {};
  };
  renderView(
    <Provider store={startTestStore().store}>
      <HelpPage {...props} request={{ get: () => state, subscribe }} />
    </Provider>,
  );
  return (next: FetchState) => {
    // Replace the state first: React calls `get` as soon as it is notified, and skips the render
    // if it still finds the old object.
    state = next;
    notifyPage();
  };
}

// With `data: []` the content appears because an empty array is truthy. With data and an error,
// the error wins because it is thrown before the data is looked at.
test.each([
  ['no data yet', {}, 'loader'],
  ['old data while new data is loading', { data: answers, loading: true }, 'loader'],
  ['an empty list', { data: [], loading: false }, 'content'],
  ['data and an error', { data: answers, error: failure }, 'error'],
] as const)('the right view is shown with %s', async (_name, state, view) => {
  // Without animation the component returns the views directly, a branch that the tests below
  // don't take.
  open(state, { isAnimated: false });
  await expectView(view);
});

test('the content replaces the loader, which returns for the next request', async () => {
  const updateRequest = open({ loading: true });
  await expectView('loader');
  updateRequest({ data: answers, loading: false });
  await expectView('content');
  updateRequest({ data: answers, loading: true });
  await expectView('loader');
  expect(crashes.getReports()).toEqual([]);
});

test('a failure is reported once and stays until the user leaves the page', async () => {
  const updateRequest = open({ loading: true });
  await expectView('loader');
  updateRequest({ error: failure });
  await expectView('error');
  // The boundary has caught the error and its key stays "this visit", so neither the new request
  // nor its data mounts it again.
  updateRequest({ loading: true });
  updateRequest({ data: answers });
  await expectView('error');
  const error = expect.objectContaining({ ...failure, translationKey: 'errors:requestFailed' });
  expect(crashes.getReports()).toEqual([{ error, tags: { functionName: 'ErrorBoundary' } }]);
});

test.each([
  ['the browser itself fades the loader out, because the page may be busy', 'no-preference', 2],
  ['nothing fades for users who prefer reduced motion', 'reduce', 0],
] as const)('%s', async (_, motion, fades) => {
  await setMotionPreference(motion);
  onTestFinished(() => setMotionPreference('no-preference'));
  const updateRequest = open({ loading: true });
  await expectView('loader');
  // Spy only now that the loader is visible, so that the list contains just the fades of the
  // switch to the content.
  const fade = vi.spyOn(Element.prototype, 'animate');
  onTestFinished(() => fade.mockRestore());
  updateRequest({ data: answers });
  await expectView('content');
  // The content fades in first, then the loader fades out. With reduced motion, `slice(0, 0)`
  // leaves an empty list.
  const expected = [{ opacity: [0, 1] }, { opacity: [1, 0] }].slice(0, fades);
  expect(fade.mock.calls.map(([frames]) => frames)).toEqual(expected);
});

// The page opens with an error, so it counts as old. The first `loading: true` changes the key of
// the view, which mounts a fresh boundary and shows the loader. The second failure belongs to this
// visit: the key no longer changes, and the error stays during the next request.
test('the failure of an earlier visit disappears with the next request', async () => {
  const updateRequest = open({ error: failure });
  await expectView('error');
  updateRequest({ loading: true });
  await expectView('loader');
  updateRequest({ data: answers });
  await expectView('content');
  updateRequest({ error: failure });
  await expectView('error');
  updateRequest({ loading: true });
  await expectView('error');
});

function Broken(): never {
  throw Errors.App.InvalidResponse;
}

test('an error while rendering the content is shown like a failed request', async () => {
  // The request itself has succeeded. The same boundary catches errors of the request and of the
  // content, so both lead to the same view.
  open({ data: answers }, { content: <Broken /> });
  await expectView('error');
});

test('the loader is also shown while the content loads its own code', async () => {
  let finishLoading = () => {};
  // The promise runs its callback immediately, so `finishLoading` is already the real function
  // when the test calls it.
  const code = new Promise<void>((resolve) => {
    finishLoading = resolve;
  });
  const LazyContent = lazy(async () => {
    await code;
    return { default: () => <Text>{views.content}</Text> };
  });
  open({ data: answers }, { content: <LazyContent /> });
  await expectView('loader');
  finishLoading();
  await expectView('content');
});

test('after a retry the content replaces the error', async () => {
  const load = vi.fn();
  const updateRequest = open({ loading: true }, { load });
  await expectView('loader');
  updateRequest({ error: failure });
  // With `load`, the wrapper shows `LoadFailure` instead of the page's own `ErrorComponent`, so
  // `expectView('error')` wouldn't find its text here.
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible();
  await page.getByRole('button', { name: 'Try Again' }).click();
  expect(load).toHaveBeenCalledTimes(1);
  updateRequest({ loading: true });
  // The message stays while the retry is running. Only the answer changes the key from "failed" to
  // "fine", which mounts the boundary again and lets the content appear.
  await expect.element(page.getByRole('alert')).toBeVisible();
  updateRequest({ data: answers });
  await expectView('content');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

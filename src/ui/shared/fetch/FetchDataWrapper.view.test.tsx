import { lazy, type ReactNode, useSyncExternalStore } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { recordCrashReports } from '@/testing/crashReports';
import { renderView } from '@/testing/renderView';
import { setMotion } from '@/testing/rest';
import { startTestStore } from '@/testing/testStore';
import { FetchDataWrapper, type FetchState } from './FetchDataWrapper';

const crashes = await recordCrashReports();
beforeEach(crashes.forget);

const answers = ['Why does my probe blink?'];
const failure = { code: 500, message: 'The service is down' };

const views = { loader: 'Loading answers', content: answers[0] ?? '', error: 'No answers' };
const expectView = async (name: keyof typeof views) => {
  for (const [other, text] of Object.entries(views)) {
    const view = expect.element(page.getByText(text));
    await (other === name ? view.toBeVisible() : view.not.toBeInTheDocument());
  }
};

interface PageProps {
  isAnimated?: boolean;
  load?: () => void;
  content?: ReactNode;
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

/** Opens a help page, and returns how its request goes on. */
function open(initial: FetchState, props: Omit<PageProps, 'request'> = {}) {
  let state = initial;
  let draw = () => {};
  const subscribe = (onChange: () => void) => {
    draw = onChange;
    return () => {};
  };
  renderView(
    <Provider store={startTestStore().store}>
      <HelpPage {...props} request={{ get: () => state, subscribe }} />
    </Provider>,
  );
  return (next: FetchState) => {
    state = next;
    draw();
  };
}

test.each([
  ['nothing yet', {}, 'loader'],
  ['old data while new ones load', { data: answers, loading: true }, 'loader'],
  ['an empty list', { data: [], loading: false }, 'content'],
  ['data and an error', { data: answers, error: failure }, 'error'],
] as const)('%s', async (_name, state, view) => {
  open(state, { isAnimated: false });
  await expectView(view);
});

test('the loader gives way to the content and comes back for the next request', async () => {
  const goOn = open({ loading: true });
  await expectView('loader');
  goOn({ data: answers, loading: false });
  await expectView('content');
  goOn({ data: answers, loading: true });
  await expectView('loader');
  expect(crashes.getReports()).toEqual([]);
});

test('a failure is reported once and stays until the page is left', async () => {
  const goOn = open({ loading: true });
  await expectView('loader');
  goOn({ error: failure });
  await expectView('error');
  goOn({ loading: true });
  goOn({ data: answers });
  await expectView('error');
  const error = expect.objectContaining({ ...failure, translationKey: 'errors:requestFailed' });
  expect(crashes.getReports()).toEqual([{ error, tags: { functionName: 'ErrorBoundary' } }]);
});

test.each([
  ['the browser itself fades the loader out over the content: the page may be busy', 'no-preference', 2],
  ['nothing fades for who wants less motion', 'reduce', 0],
] as const)('%s', async (_, motion, fades) => {
  await setMotion(motion);
  onTestFinished(() => setMotion('no-preference'));
  const goOn = open({ loading: true });
  await expectView('loader');
  const fade = vi.spyOn(Element.prototype, 'animate');
  onTestFinished(() => fade.mockRestore());
  goOn({ data: answers });
  await expectView('content');
  const expected = [{ opacity: [0, 1] }, { opacity: [1, 0] }].slice(0, fades);
  expect(fade.mock.calls.map(([frames]) => frames)).toEqual(expected);
});

test('the failure of an earlier visit ends with the next request', async () => {
  const goOn = open({ error: failure });
  await expectView('error');
  goOn({ loading: true });
  await expectView('loader');
  goOn({ data: answers });
  await expectView('content');
  goOn({ error: failure });
  await expectView('error');
  goOn({ loading: true });
  await expectView('error');
});

function Broken(): never {
  throw Errors.App.InvalidResponse;
}

test('content that cannot be drawn counts as a failure', async () => {
  open({ data: answers }, { content: <Broken /> });
  await expectView('error');
});

test('the loader also stands in for content that loads its own code', async () => {
  let arrive = () => {};
  const code = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const Late = lazy(async () => {
    await code;
    return { default: () => <Text>{views.content}</Text> };
  });
  open({ data: answers }, { content: <Late /> });
  await expectView('loader');
  arrive();
  await expectView('content');
});

test('what can be asked for again comes in the place of its failure', async () => {
  const load = vi.fn();
  const goOn = open({ loading: true }, { load });
  await expectView('loader');
  goOn({ error: failure });
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible();
  await page.getByRole('button', { name: 'Try Again' }).click();
  expect(load).toHaveBeenCalledTimes(1);
  goOn({ loading: true });
  await expect.element(page.getByRole('alert')).toBeVisible();
  goOn({ data: answers });
  await expectView('content');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

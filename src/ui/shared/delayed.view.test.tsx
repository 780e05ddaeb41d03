/*
 * Checks views that hold back part of their content: until the page is painted, until a delay has
 * passed, or until a minute is over. Each test renders synchronously, moves frames, tasks or fake
 * timers on by hand, and reads the text after each step. That way it proves both that something
 * appears and that it doesn't appear too early.
 */
import { act, createContext, useContext } from 'react';
import { Text } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { holdFrames } from '@/testing/holdFrames';
import { renderSync } from '@/testing/renderSync';
import { DelayedPlaceholder } from './DelayedPlaceholder';
import { LazyValueProvider } from './LazyValueProvider';
import { useIsPainted } from './useIsPainted';
import { useTimeAgo } from './useTimeAgo';

/**
 * Stands for a page that has no data at first. Without a name, it renders nothing and tells the
 * hook that there is nothing to show yet.
 */
function Recipe({ name }: { name?: string }) {
  const isPainted = useIsPainted(Boolean(name));
  return (
    <>
      {name && <Text>{name}</Text>}
      {isPainted && <Text>Ingredients</Text>}
    </>
  );
}

/** Waits until all timers without a delay have fired. They fire in the order in which they were started. */
const nextTask = () => act(() => new Promise<void>((resolve) => void setTimeout(resolve)));

test('content below the window is rendered after the first paint, without changing the content above it', async () => {
  const draw = holdFrames();
  const { element, redraw } = renderSync(<Recipe />);
  redraw(<Recipe name="Stew" />);
  // Kept to compare the node itself at the end. If the upper content were mounted anew, the text
  // would be equal but the node wouldn't.
  const top = element.firstChild;
  // A task without a drawn frame must not be enough to show the ingredients.
  await nextTask();
  expect(element.textContent).toBe('Stew');
  // Nor is the frame alone: the ingredients appear only in a task after it.
  draw();
  expect(element.textContent).toBe('Stew');
  await nextTask();
  expect(element.textContent).toBe('StewIngredients');
  expect(element.firstChild).toBe(top);
});

test('while a page has nothing to show, the content below the window isn’t rendered', async () => {
  const { element } = renderSync(<Recipe />);
  // Goes through the same steps as above, a frame and then a task, so the text isn't empty merely
  // because it was read too soon.
  await act(() => new Promise(requestAnimationFrame));
  await nextTask();
  expect(element.textContent).toBe('');
});

test('a placeholder only appears after a moment', () => {
  vi.useFakeTimers();
  // Runs even if an expectation fails, so the fake timers don't leak into the next test.
  onTestFinished(() => void vi.useRealTimers());
  const placeholder = <Text>Loading</Text>;
  const { element, redraw } = renderSync(<DelayedPlaceholder>{placeholder}</DelayedPlaceholder>);
  const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  // One millisecond short of the delay: 249 + 1 = 250.
  pass(249);
  expect(element.textContent).toBe('');
  pass(1);
  expect(element.textContent).toBe('Loading');
  // The new key mounts a fresh placeholder, whose delay starts from zero. It is replaced after 249
  // ms, so the last millisecond shows that its timer no longer changes anything.
  redraw(<DelayedPlaceholder key="next">{placeholder}</DelayedPlaceholder>);
  pass(249);
  redraw(<Text>Stew</Text>);
  pass(1);
  expect(element.textContent).toBe('Stew');
});

const Stars = createContext('');
const StarsRow = () => <Text>{useContext(Stars)}</Text>;

test('views show the stored value first, and the service’s value once the page is painted', () => {
  // A mock, so that the test can tell whether the hook was called at all. Before the page is
  // painted, the list of calls must be empty.
  const getNewValue = vi.fn((id: string) => `${id}: new`);
  const renderPage = (isPageSeen: boolean) => (
    <LazyValueProvider
      context={Stars}
      getInitialValue={(id) => `${id}: stored`}
      useValue={getNewValue}
      id="stew"
      isPagePainted={isPageSeen}
    >
      <StarsRow />
    </LazyValueProvider>
  );
  const { element, redraw } = renderSync(renderPage(false));
  expect([element.textContent, getNewValue.mock.calls]).toEqual(['stew: stored', []]);
  redraw(renderPage(true));
  expect(element.textContent).toBe('stew: new');
});

const Age = ({ of }: { of: string }) => <Text>{useTimeAgo(of)}</Text>;

test('a text like "5 minutes ago" is updated while it is visible', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // The fake timers have to be on by now, because they also replace the clock from which this date
  // is read.
  const { element } = renderSync(<Age of={new Date().toISOString()} />);
  // The numbers are steps, not points in time: the text is read after 0, 60,000 and 120,000 ms.
  const texts = [0, 60_000, 60_000].map((ms) => {
    act(() => vi.advanceTimersByTime(ms));
    return element.textContent;
  });
  expect(texts).toEqual(['just now', '1 minute ago', '2 minutes ago']);
});

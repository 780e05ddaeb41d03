import { act, createContext, useContext } from 'react';
import { Text } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { drawAtOnce } from '@/testing/drawAtOnce';
import { holdFrames } from '@/testing/holdFrames';
import { Late } from './Late';
import { LateProvider } from './LateProvider';
import { useIsPainted } from './useIsPainted';
import { useTimeAgo } from './useTimeAgo';

function Recipe({ name }: { name?: string }) {
  const isPainted = useIsPainted(Boolean(name));
  return (
    <>
      {name && <Text>{name}</Text>}
      {isPainted && <Text>Ingredients</Text>}
    </>
  );
}

/** A timer of no length that was started before ends before. */
const nextTask = () => act(() => new Promise<void>((resolve) => void setTimeout(resolve)));

test('what lies below the window comes once its top is drawn, which it leaves alone', async () => {
  const draw = holdFrames();
  const { element, redraw } = drawAtOnce(<Recipe />);
  redraw(<Recipe name="Stew" />);
  const top = element.firstChild;
  await nextTask();
  expect(element.textContent).toBe('Stew');
  draw();
  expect(element.textContent).toBe('Stew');
  await nextTask();
  expect(element.textContent).toBe('StewIngredients');
  expect(element.firstChild).toBe(top);
});

test('a page without anything to see yet keeps what lies below back, however often it is drawn', async () => {
  const { element } = drawAtOnce(<Recipe />);
  await act(() => new Promise(requestAnimationFrame));
  await nextTask();
  expect(element.textContent).toBe('');
});

test('only who has waited for a moment sees a placeholder', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const placeholder = <Text>Loading</Text>;
  const { element, redraw } = drawAtOnce(<Late>{placeholder}</Late>);
  const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  pass(249);
  expect(element.textContent).toBe('');
  pass(1);
  expect(element.textContent).toBe('Loading');
  redraw(<Late key="next">{placeholder}</Late>);
  pass(249);
  redraw(<Text>Stew</Text>);
  pass(1);
  expect(element.textContent).toBe('Stew');
});

const Stars = createContext('');
const StarsRow = () => <Text>{useContext(Stars)}</Text>;

test('the views of a page read what is stored, and once it is seen what the service says', () => {
  const ask = vi.fn((id: string) => `${id}: new`);
  const draw = (isPageSeen: boolean) => (
    <LateProvider
      context={Stars}
      readFirst={(id) => `${id}: stored`}
      useValue={ask}
      id="stew"
      isPageSeen={isPageSeen}
    >
      <StarsRow />
    </LateProvider>
  );
  const { element, redraw } = drawAtOnce(draw(false));
  expect([element.textContent, ask.mock.calls]).toEqual(['stew: stored', []]);
  redraw(draw(true));
  expect(element.textContent).toBe('stew: new');
});

const Age = ({ of }: { of: string }) => <Text>{useTimeAgo(of)}</Text>;

test('an age moves on while it is seen', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { element } = drawAtOnce(<Age of={new Date().toISOString()} />);
  const texts = [0, 60_000, 60_000].map((ms) => {
    act(() => vi.advanceTimersByTime(ms));
    return element.textContent;
  });
  expect(texts).toEqual(['just now', '1 minute ago', '2 minutes ago']);
});

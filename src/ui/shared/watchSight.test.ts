import { Dimensions, type ViewInstance } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { watchSight } from './watchSight.ts';

const finger = vi.hoisted(() => ({ touch: () => {} }));
vi.mock('@/platform/gestures', () => ({
  watchTouches(onTouch: () => void) {
    finger.touch = onTouch;
    return () => {
      finger.touch = () => {};
    };
  },
}));

const HEIGHT = 800;

/** A page of a phone that shows cards of 200, and a film that plays when all of it is there. */
function openPage() {
  vi.useFakeTimers();
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: HEIGHT, scale: 1, fontScale: 1 });
  let scrolled = 0;
  const put = (top: number) =>
    ({
      getBoundingClientRect: () => ({ top: top - scrolled, bottom: top - scrolled + 200 }),
    }) as ViewInstance;
  const shown: string[] = [];
  const tell = (name: string) => (isInSight: boolean) =>
    void shown.push(`${name} ${isInSight ? 'comes' : 'goes'}`);
  const stops = [watchSight(put(100), tell('card')), watchSight(put(700), tell('film'), true)];
  onTestFinished(() => {
    for (const stop of stops) stop();
    expect(vi.getTimerCount()).toBe(0);
    vi.useRealTimers();
  });
  return {
    takeShown: () => shown.splice(0),
    scrollTo(y: number) {
      scrolled = y;
    },
  };
}

test('a phone sees at once what a finger moves, and on which page it glides on', () => {
  const page = openPage();
  expect(page.takeShown()).toEqual(['card comes', 'film goes']);
  vi.advanceTimersByTime(600_000);
  finger.touch();
  vi.advanceTimersByTime(20_000);
  page.scrollTo(150);
  vi.advanceTimersByTime(100);
  expect(page.takeShown()).toEqual(['film comes']);
  for (let y = 150; y <= 310; y += 10) {
    page.scrollTo(y);
    vi.advanceTimersByTime(1000);
  }
  expect(page.takeShown()).toEqual(['card goes']);
});

test('while nothing moves, looking for what is in sight lets the phone sleep', () => {
  const page = openPage();
  vi.advanceTimersByTime(60_000);
  let wakes = 0;
  for (const end = Date.now() + 60_000; Date.now() < end; wakes += 1) vi.advanceTimersToNextTimer();
  expect(wakes).toBeLessThan(3);
  // A card above has grown, and nobody has touched the phone.
  page.scrollTo(-900);
  page.takeShown();
  vi.advanceTimersByTime(60_000);
  expect(page.takeShown()).toEqual(['card goes']);
});

import { createRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { setMotion } from '@/testing/rest';
import {
  Animation,
  type AnimationControls,
  type AnimationName,
} from '@/ui/design/controls/animation/Animation';

const picture = () => document.querySelector('[aria-hidden] svg');
const once = { loop: false, style: { width: 120, height: 120 } } as const;

/** Plays on until something is so. */
const inTime = (check: () => void) =>
  vi.waitFor(() => {
    vi.advanceTimersByTime(500);
    check();
  });

beforeEach(() => {
  vi.useFakeTimers({
    toFake: ['requestAnimationFrame', 'cancelAnimationFrame', 'performance', 'setTimeout', 'clearTimeout'],
  });
});
afterEach(async () => {
  vi.useRealTimers();
  await setMotion('no-preference');
});

test('an animation without a loop says once that it is over, and rests there', async () => {
  const onAnimationFinish = vi.fn();
  const controls = createRef<AnimationControls>();
  renderView(
    <Animation name="successCheck" animationRef={controls} onAnimationFinish={onAnimationFinish} {...once} />,
  );
  await inTime(() => expect(onAnimationFinish).toHaveBeenCalledOnce());
  flushSync(() => controls.current?.pause());
  flushSync(() => controls.current?.resume());
  vi.advanceTimersByTime(5000);
  expect(onAnimationFinish).toHaveBeenCalledOnce();

  controls.current?.play();
  await inTime(() => expect(onAnimationFinish).toHaveBeenCalledTimes(2));
});

test('an animation that was paused before it came waits for the word to go on', async () => {
  const onAnimationFinish = vi.fn();
  let controls: AnimationControls | null = null;
  const pauseAtOnce = (given: AnimationControls | null) => {
    controls = given;
    given?.pause();
  };
  renderView(
    <Animation name="failed" animationRef={pauseAtOnce} onAnimationFinish={onAnimationFinish} {...once} />,
  );
  await vi.waitFor(() => expect(picture()).toBeTruthy());
  vi.advanceTimersByTime(5000);
  expect(onAnimationFinish).not.toHaveBeenCalled();
  (controls as AnimationControls | null)?.resume();
  await inTime(() => expect(onAnimationFinish).toHaveBeenCalledOnce());
});

function Pairing({ onDone }: { onDone: () => void }) {
  const [isPaired, setPaired] = useState(false);
  return (
    <View style={{ width: 200 }}>
      <Pressable role="button" onPress={() => setPaired(true)}>
        <Text>pair</Text>
      </Pressable>
      <Animation
        name={isPaired ? 'pairingSuccess' : 'pairingLoop'}
        loop={!isPaired}
        onAnimationFinish={onDone}
      />
    </View>
  );
}

test('the waiting picture stays until the result has come', async () => {
  const onDone = vi.fn();
  renderView(<Pairing onDone={onDone} />);
  await vi.waitFor(() => expect(picture()).toBeTruthy());
  const box = picture()?.parentElement?.parentElement as Element;
  const sizes: number[] = [];
  const observer = new MutationObserver(() => sizes.push(box.querySelectorAll('svg').length));
  observer.observe(box, { childList: true });
  await page.getByRole('button', { name: 'pair' }).click();
  await inTime(() => expect(onDone).toHaveBeenCalledOnce());
  observer.disconnect();
  expect(sizes).toEqual([1]);
});

test('a person who wants less motion sees one telling picture, and the screen goes on all the same', async () => {
  await setMotion('reduce');
  const onAnimationFinish = vi.fn();
  renderView(<Animation name="wifiSuccess" onAnimationFinish={onAnimationFinish} {...once} />);
  await vi.waitFor(() => expect(picture()).toBeTruthy());
  const first = picture()?.outerHTML;
  await inTime(() => expect(onAnimationFinish).toHaveBeenCalledOnce());
  expect(picture()?.outerHTML).toBe(first);
});

test('a name without an animation takes no room', async () => {
  renderView(
    <View testID="place">
      <Animation name={'constructor' as AnimationName} />
    </View>,
  );
  await expect.element(page.getByTestId('place')).toBeInTheDocument();
  expect(page.getByTestId('place').element().getBoundingClientRect().height).toBe(0);
});

test('laid over something, an animation covers all of it', async () => {
  renderView(
    <View style={{ width: 300, height: 120 }}>
      <Animation name="cookComplete" resizeMode="cover" style={StyleSheet.absoluteFill} />
    </View>,
  );
  await vi.waitFor(() => expect(picture()).toBeTruthy());
  expect(picture()?.getBoundingClientRect()).toMatchObject({ width: 300, height: 120 });
});

import { createRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { setMotionPreference } from '@/testing/stillPage';
import {
  Animation,
  type AnimationControls,
  type AnimationName,
} from '@/ui/design/controls/animation/Animation';

const picture = () => document.querySelector('[aria-hidden] svg');
const once = { loop: false, style: { width: 120, height: 120 } } as const;

/** Advances the timers until the check passes. */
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
  await setMotionPreference('no-preference');
});

test('an animation without a loop reports its end once and stays at its last frame', async () => {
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

test('an animation that is paused before it has loaded waits until it is resumed', async () => {
  const onAnimationFinish = vi.fn();
  let controls: AnimationControls | null = null;
  const pauseAtOnce = (newControls: AnimationControls | null) => {
    controls = newControls;
    newControls?.pause();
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

test('an animation stays visible until the next one has loaded', async () => {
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

test('with reduced motion, an animation is a still picture and reports its end on time', async () => {
  await setMotionPreference('reduce');
  const onAnimationFinish = vi.fn();
  renderView(<Animation name="wifiSuccess" onAnimationFinish={onAnimationFinish} {...once} />);
  await vi.waitFor(() => expect(picture()).toBeTruthy());
  const first = picture()?.outerHTML;
  await inTime(() => expect(onAnimationFinish).toHaveBeenCalledOnce());
  expect(picture()?.outerHTML).toBe(first);
});

test('an animation with an unknown name takes no space', async () => {
  renderView(
    <View testID="place">
      <Animation name={'constructor' as AnimationName} />
    </View>,
  );
  await expect.element(page.getByTestId('place')).toBeInTheDocument();
  expect(page.getByTestId('place').element().getBoundingClientRect().height).toBe(0);
});

test('an animation with an absolute position fills its container', async () => {
  renderView(
    <View style={{ width: 300, height: 120 }}>
      <Animation name="cookComplete" resizeMode="cover" style={StyleSheet.absoluteFill} />
    </View>,
  );
  await vi.waitFor(() => expect(picture()).toBeTruthy());
  expect(picture()?.getBoundingClientRect()).toMatchObject({ width: 300, height: 120 });
});

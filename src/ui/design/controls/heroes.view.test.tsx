import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { createSilentSound } from '@/testing/silentSound';
import { Illustration } from '@/ui/design/controls/Illustration';
import VideoHero from '@/ui/design/controls/VideoHero';

const [first, second] = [createSilentSound(2), createSilentSound(2)];

function Changing() {
  const [source, setSource] = useState(first);
  return (
    <View>
      <Pressable role="button" onPress={() => setSource(second)}>
        <Text>next</Text>
      </Pressable>
      <VideoHero videoSource={source} />
    </View>
  );
}

const video = () => document.querySelector('video') as HTMLVideoElement;

afterEach(() => void vi.useRealTimers());

test('the video of a drawer starts silently after half a second, and so does the next one', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  renderView(<Changing />);
  const expectDelayedStart = async (source: string) => {
    await vi.waitFor(() => expect(video()?.src).toBe(source), { interval: 0 });
    expect(video().muted).toBe(true);
    expect(video().paused).toBe(true);
    vi.advanceTimersByTime(500);
    await vi.waitFor(() => expect(video().paused).toBe(false));
  };
  await expectDelayedStart(first);
  expect(video().getBoundingClientRect()).toMatchObject({ width: 390 - 32, height: 200 });

  video().muted = false;
  await page.getByRole('button', { name: 'next' }).click();
  await expectDelayedStart(second);
});

test.each([
  ['small', 120],
  [undefined, 240],
  ['large', 375],
] as const)('an illustration of size %s is %i points wide and high', async (size, points) => {
  renderView(<Illustration name="probeError" size={size} />);
  await vi.waitFor(() => {
    const picture = document.querySelector('img') as HTMLImageElement;
    expect(picture.naturalWidth).toBeGreaterThan(0);
    expect(picture.getBoundingClientRect()).toMatchObject({ width: points, height: points });
  });
});

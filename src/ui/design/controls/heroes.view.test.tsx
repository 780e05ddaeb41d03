import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { Illustration } from '@/ui/design/controls/Illustration';
import VideoHero from '@/ui/design/controls/VideoHero';

/** A video element plays sound files too: two seconds of silence, told apart by their rate. */
function makeSilence(rate: number): string {
  const word = (value: number) => [value & 255, (value >> 8) & 255, (value >> 16) & 255, 0];
  const letters = (text: string) => [...text].map((letter) => letter.charCodeAt(0));
  const length = rate * 2;
  const format = [...word(16), 1, 0, 1, 0, ...word(rate), ...word(rate), 1, 0, 8, 0];
  const header = [...letters('RIFF'), ...word(length + 36), ...letters('WAVEfmt '), ...format];
  const sound = [
    Uint8Array.from([...header, ...letters('data'), ...word(length)]),
    new Uint8Array(length).fill(128),
  ];
  return URL.createObjectURL(new Blob(sound, { type: 'audio/wav' }));
}
const [first, second] = [makeSilence(8000), makeSilence(11025)];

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

test('the video of a drawer starts by itself after half a second, silently, and so does the next one', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  renderView(<Changing />);
  const startsLate = async (source: string) => {
    await vi.waitFor(() => expect(video()?.src).toBe(source), { interval: 0 });
    expect(video().muted).toBe(true);
    expect(video().paused).toBe(true);
    vi.advanceTimersByTime(500);
    await vi.waitFor(() => expect(video().paused).toBe(false));
  };
  await startsLate(first);
  expect(video().getBoundingClientRect()).toMatchObject({ width: 390 - 32, height: 200 });

  video().muted = false;
  await page.getByRole('button', { name: 'next' }).click();
  await startsLate(second);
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

import { useVideoPlayer, type VideoPlayer } from 'expo-video';
import { View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { createSilentSound } from '@/testing/silentSound';
import { advanceTimersUntil, waitUntil } from '@/testing/waitUntil';
import Video, { type VideoProps } from '@/ui/design/controls/video/Video';

const SECONDS = 20;

const source = createSilentSound(SECONDS);
let player: VideoPlayer;

function Clip(props: Omit<VideoProps, 'player'>) {
  player = useVideoPlayer(source);
  return (
    <View testID="clip">
      <Video player={player} height={300} {...props} />
    </View>
  );
}

const element = () => document.querySelector('video') as HTMLVideoElement;
const button = (name: string) => page.getByRole('button', { name });

afterEach(() => void vi.useRealTimers());

test('the controls hide while a video plays, let taps through, and return with a tap', async () => {
  const onPressPlayPause = vi.fn();
  renderView(<Clip hasSeekbar={true} onPressPlayPause={onPressPlayPause} />);
  await expect.element(button('Play')).toBeVisible();
  const overlay = button('Play').element().parentElement?.parentElement as Element;
  const controls = () => getComputedStyle(overlay);
  await expect.poll(() => controls().opacity).toBe('1');
  // Click without the test library, which would advance the timers.
  const press = (view: Element | null) => (view as HTMLElement).click();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  press(button('Play').element());
  await waitUntil(() => button('Pause').query());

  vi.advanceTimersByTime(1800);
  expect(player.timeUpdateEventInterval).toBe(0.3);
  vi.advanceTimersByTime(200);
  await advanceTimersUntil(() => controls().opacity === '0');
  expect(player.timeUpdateEventInterval).toBe(3);

  // Touch the place where the hidden button is.
  const finger = await startMouseDrag(page.getByTestId('clip').element());
  await finger.lift();
  await advanceTimersUntil(() => controls().opacity === '1');
  expect(element().paused).toBe(false);

  press(button('Pause').element());
  await waitUntil(() => button('Play').query());
  vi.advanceTimersByTime(5000);
  expect(player.timeUpdateEventInterval).toBe(0.3);
  // The player must stop its reports, because a page with a paused video would otherwise keep the phone awake.
  vi.advanceTimersByTime(10_000);
  expect(player.timeUpdateEventInterval).toBe(0);
  press(button('Play').element());
  await waitUntil(() => button('Pause').query());
  expect(player.timeUpdateEventInterval).toBe(0.3);
  press(button('Pause').element());
  await waitUntil(() => button('Play').query());
  expect(onPressPlayPause.mock.calls).toEqual([[false], [true], [false], [true]]);
});

test('a drag on the bar moves the video once, when the finger is lifted', async () => {
  renderView(<Clip hasSeekbar={true} />);
  const bar = page.getByRole('slider');
  await expect.element(bar).toBeVisible();
  await expect.poll(() => element().readyState).toBeGreaterThan(0);
  const { width } = bar.element().getBoundingClientRect();
  expect(width).toBe(390 - 88);
  const seeks = vi.fn();
  element().addEventListener('seeking', seeks);
  await bar.dropTo(bar, { sourcePosition: { x: 10, y: 8 }, targetPosition: { x: width / 2, y: 8 } });
  await expect.poll(() => element().currentTime).toBeCloseTo(SECONDS / 2, 0);
  expect(seeks).toHaveBeenCalledOnce();
});

/** Returns the directions in which a browser scrolls if a touch starts there. Undefined means all. */
const getTouchAction = (view: Element) =>
  view.closest<HTMLElement>('[style*="touch-action"]')?.style.touchAction;

test('a touch that starts on a video can scroll the page', async () => {
  renderView(<Clip hasSeekbar={true} />);
  const bar = page.getByRole('slider');
  await expect.element(bar).toBeVisible();
  await expect.poll(() => getTouchAction(element())).toBe('manipulation');
  expect(getTouchAction(bar.element())).toBe('pan-y');
});

test('the arrow keys move a paused video step by step', async () => {
  renderView(<Clip hasSeekbar={true} />);
  const bar = page.getByRole('slider');
  await expect.element(bar).toBeVisible();
  await expect.poll(() => element().readyState).toBeGreaterThan(0);
  (bar.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{ArrowRight}{ArrowLeft}');
  await expect.poll(() => element().currentTime).toBeCloseTo(10, 0);
});

test('the cover image disappears when the video first plays, and stays hidden', async () => {
  renderView(
    <Clip
      coverImage={{ uri: 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7' }}
    />,
  );
  const cover = () => page.getByTestId('clip').element().querySelector('img');
  await expect.poll(cover).not.toBeNull();
  await button('Play').click();
  await expect.poll(cover).toBeNull();
  const pause = vi.spyOn(player, 'pause');
  element().currentTime = SECONDS;
  await expect.element(button('Play')).toBeVisible();
  expect(element().currentTime).toBe(0);
  // The app must call `pause` at the end of a video. Browsers pause by themselves, but phones don't.
  expect(pause).toHaveBeenCalledOnce();
  expect(cover()).toBeNull();
});

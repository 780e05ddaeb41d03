import { useState } from 'react';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { wait } from '@/base/wait';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderView } from '@/testing/renderView';
import { createSilentSound } from '@/testing/silentSound';
import { startTestStore } from '@/testing/testStore';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import { Button } from '@/ui/design/controls/Button';
import FullScreenVideo from './FullScreenVideo';
import LegacyVideo, { type LegacyVideoProps } from './LegacyVideo';
import useVideoAnalytics from './useVideoAnalytics';

const element = () => document.querySelector('video') as HTMLVideoElement;
let analytics = recordAnalytics();
const reports = () => analytics.logEvent.mock.calls.map(([, fields]) => fields);

beforeEach(() => {
  analytics = recordAnalytics();
});
afterEach(() => void vi.useRealTimers());

const viewer: Partial<ReturnType<typeof useVideoAnalytics>> & { show?: (id: string) => void } = {};

function Viewer() {
  const [id, setId] = useState('soup');
  const [drawings, setDrawings] = useState(0);
  Object.assign(viewer, useVideoAnalytics(id ? { id } : undefined), {
    show(next: string) {
      setId(next);
      setDrawings(drawings + 1);
    },
  });
  return <Button variant="primary">{`${id} ${drawings}`}</Button>;
}

test('a viewing is reported once, for the video that was viewed', async () => {
  renderView(<Viewer />);
  await expect.element(page.getByText('soup 0')).toBeVisible();
  vi.useFakeTimers({ toFake: ['Date'] });
  const wait = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000);
  const setRate = (playbackRate: number) => viewer.handleOnPlaybackRateChange?.({ playbackRate });
  const show = async (id: string, drawing: string) => {
    viewer.show?.(id);
    await waitUntil(() => page.getByText(drawing).query());
  };
  viewer.handleOnLoad?.({ duration: 60 });

  setRate(1);
  wait(2.9);
  setRate(0);
  expect(reports()).toEqual([]);

  setRate(1);
  wait(3);
  await show('soup', 'soup 1');
  expect(reports()).toEqual([]);
  expect(viewer.getDurationAnalytics?.()).toEqual({ duration: 60, durationPlayed: 3 });
  await show('stew', 'stew 2');
  await waitUntil(() => reports().length);
  expect(reports()).toEqual([{ id: 'soup', duration: 60, duration_played: 3 }]);
  wait(4);
  setRate(0);
  expect(reports().slice(1)).toEqual([{ id: 'stew', duration: 60, duration_played: 4 }]);

  // Remove the video before its player has stopped, as a parent may do.
  setRate(1);
  wait(5);
  await show('', '3');
  await waitUntil(() => reports().length === 3);
  setRate(0);
  expect(reports().slice(2)).toEqual([{ id: 'stew', duration: 60, duration_played: 5 }]);
  expect(viewer.getDurationAnalytics?.()).toEqual({});
});

const guide = { uri: createSilentSound(20) };

function Guide({ onClose }: { onClose: () => void }) {
  const [isOpen, setOpen] = useState(false);
  const [isShown, setShown] = useState(true);
  return (
    <>
      <Button variant="primary" onPress={() => setOpen(true)}>
        Watch
      </Button>
      {isShown && (
        <FullScreenVideo
          isOpen={isOpen}
          source={guide}
          analyticsParams={{ id: 'guide' }}
          onClose={() => {
            setOpen(false);
            onClose();
          }}
        />
      )}
      <Button variant="primary" testID="leave" onPress={() => setShown(false)}>
        Leave
      </Button>
    </>
  );
}

test('other videos pause while one fills the screen, and continue however it is closed', async () => {
  const { store, getState } = startTestStore();
  const isInModal = () => getState().Video.inModal;
  const onClose = vi.fn();
  renderView(
    <Provider store={store}>
      <Guide onClose={onClose} />
    </Provider>,
  );
  const open = page.getByRole('button', { name: 'Watch' });
  await expect.poll(() => element().src).toBe(guide.uri);
  await expect.poll(() => element().paused).toBe(true);

  await open.click();
  await expect.poll(() => document.fullscreenElement).toBe(element());
  expect(isInModal()).toBe(true);
  await expect.poll(() => element().paused).toBe(false);
  element().focus();
  await document.exitFullscreen();
  await expect.poll(isInModal).toBe(false);
  await expect.element(open).toHaveFocus();
  expect(element().paused).toBe(true);
  expect(onClose).toHaveBeenCalledOnce();

  await open.click();
  await expect.poll(() => document.fullscreenElement).toBe(element());
  expect(isInModal()).toBe(true);
  (page.getByTestId('leave').element() as HTMLElement).click();
  await expect.poll(isInModal).toBe(false);
  expect(onClose).toHaveBeenCalledOnce();
});

const owner: { draw?: (drawing: number) => void } = {};

/** Like the feed, which only passes the video while it is open. */
function Tips() {
  const [isOpen, setOpen] = useState(false);
  owner.draw = useState(0)[1];
  return (
    <>
      <Button variant="primary" onPress={() => setOpen(true)}>
        Watch
      </Button>
      <FullScreenVideo isOpen={isOpen} source={isOpen ? guide : null} onClose={() => setOpen(false)} />
    </>
  );
}

test('a full-screen video continues when its parent renders again', async () => {
  renderView(
    <Provider store={startTestStore().store}>
      <Tips />
    </Provider>,
  );
  await page.getByRole('button', { name: 'Watch' }).click();
  await expect.poll(() => document.fullscreenElement).toBe(element());
  await expect.poll(() => element().currentTime).toBeGreaterThan(0);
  const onLoad = vi.fn();
  element().addEventListener('loadstart', onLoad);
  owner.draw?.(1);
  const { currentTime } = element();
  await waitUntil(() => element().currentTime > currentTime || onLoad.mock.calls.length);
  expect(onLoad).not.toHaveBeenCalled();
  await document.exitFullscreen();
});

async function watchGuide() {
  renderView(
    <Provider store={startTestStore().store}>
      <Guide onClose={vi.fn()} />
    </Provider>,
  );
  await expect.poll(() => element().src).toBe(guide.uri);
  await page.getByRole('button', { name: 'Watch' }).click();
}

test('a viewing isn’t interrupted while the video waits for the network, and ends with the video', async () => {
  await watchGuide();
  await expect.poll(() => document.fullscreenElement).toBe(element());
  await expect.poll(() => element().paused).toBe(false);
  vi.useFakeTimers({ toFake: ['Date'] });
  // Advances the clock by so much that the duration of the test itself doesn't matter.
  const wait = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000);
  wait(1000);
  // Simulate a phone that waits for the network. It reports these events, but reports nothing when the video is then
  // paused.
  for (const type of ['waiting', 'pause']) element().dispatchEvent(new Event(type));
  element().onpause = null;
  wait(1000);
  expect(reports()).toEqual([]);
  await document.exitFullscreen();
  await waitUntil(() => reports().length);
  await waitUntil(() => element().paused);
  expect(reports()).toEqual([{ id: 'guide', duration: 20, duration_played: expect.closeTo(2000, -2) }]);
});

const renderVideo = (props: LegacyVideoProps) =>
  renderView(
    <Provider store={startTestStore().store}>
      <LegacyVideo paused={false} muted={true} {...props} />
    </Provider>,
  );

/**
 * Simulates a stream that breaks off because the network has changed, as browsers report it. Resolves when the video
 * starts to load again.
 */
async function interruptVideo() {
  const onLoadStart = vi.fn();
  element().addEventListener('loadstart', onLoadStart);
  element().pause();
  element().dispatchEvent(new Event('error'));
  await waitUntil(() => {
    vi.advanceTimersByTime(1000);
    return onLoadStart.mock.calls.length;
  });
}

test('a video whose stream breaks off continues where it was', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  renderVideo({ source: guide });
  await waitUntil(() => element()?.currentTime > 0);
  element().currentTime = 10;
  await waitUntil(() => element().currentTime > 10);
  await interruptVideo();
  await waitUntil(() => !element().paused && element().currentTime > 10);
  expect(element().currentTime).toBeLessThan(15);
});

test('a full-screen video continues after its stream has broken off, too', async () => {
  await watchGuide();
  await waitUntil(() => element().currentTime > 0);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await interruptVideo();
  await waitUntil(() => !element().paused);
  expect(document.fullscreenElement).toBe(element());
  await document.exitFullscreen();
  await waitUntil(() => element().paused);
});

test('when a clip restarts, its controls don’t cover it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  renderVideo({ source: guide });
  const pause = () => page.getByRole('button', { name: 'Pause' }).query();
  await waitUntil(pause);
  const overlay = pause()?.parentElement?.parentElement as Element;
  const isCovered = () => getComputedStyle(overlay).opacity !== '0';
  // Advance the clock frame by frame, because the video may start after it is rendered.
  await waitUntil(() => {
    vi.advanceTimersByTime(100);
    return !isCovered();
  });

  const onEnd = vi.fn();
  element().addEventListener('ended', onEnd);
  element().currentTime = 19.9;
  await waitUntil(() => onEnd.mock.calls.length && !element().paused && element().currentTime > 0.1);
  vi.advanceTimersByTime(240);
  await nextFrame();
  expect(isCovered()).toBe(false);
});

test.each([
  { repeat: true, plays: 3 },
  { repeat: false, plays: 1 },
])(
  'a clip of 0.3 s with a limit of 0.8 s, repeated: $repeat, plays $plays times',
  async ({ repeat, plays }) => {
    const onLoad = vi.fn();
    renderVideo({ source: { uri: createSilentSound(0.3) }, repeat, autoPlayTimeLimitSeconds: 0.8, onLoad });
    const onEnd = vi.fn();
    await expect.poll(element).not.toBeNull();
    element().addEventListener('ended', onEnd);
    await expect.poll(() => onEnd.mock.calls.length).toBe(plays);
    await expect.poll(() => element().paused).toBe(true);
    await wait(400);
    expect(onEnd).toHaveBeenCalledTimes(plays);
    expect(onLoad.mock.calls).toEqual([[{ duration: 0.3 }]]);
  },
);

test('a video that can’t be played causes no crash', async () => {
  const onCrash = vi.fn();
  window.addEventListener('unhandledrejection', onCrash);
  onTestFinished(() => window.removeEventListener('unhandledrejection', onCrash));
  renderVideo({ source: { uri: 'data:video/mp4,nothing' } });
  await expect.poll(() => element()?.error).toBeTruthy();
  await expect(element().play()).rejects.toThrow();
  await nextFrame();
  expect(onCrash).not.toHaveBeenCalled();
});

/*
 * Tests the help videos in a browser, through the rendered app. Each test opens the AboutVideos
 * route, dispatches the loaded sections itself, and then polls the page's video element to see
 * which film is playing. Films are silent sounds told apart by their URL fragment, so playback
 * really runs and `currentTime` moves.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setParams } from '@/navigation/navigationService';
import { helpActionCreators as actions } from '@/state/help/actions';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderApp } from '@/testing/renderApp';
import { createSilentSound } from '@/testing/silentSound';

await Promise.all([import('./AboutVideos'), import('@/ui/shared/video/FullScreenVideo')]);

const { getEvents } = recordAnalytics();
// Simulate full screen, because browsers only allow it right after a press.
vi.spyOn(HTMLVideoElement.prototype, 'requestFullscreen').mockResolvedValue();

const silence = createSilentSound(30);
/**
 * The part after `#` doesn't change what is loaded, it only identifies the film. The app inserts
 * `/720`, so `#/b.mp4` is later read as `/720/b.mp4`.
 */
const createVideo = (about_video_id: string) => ({
  about_video_id,
  title: `Film ${about_video_id}`,
  video: `${silence}#/${about_video_id}.mp4`,
});
/**
 * Film b is in two sections, and the first one, Cook, is expected in analytics. Care has no
 * `videos` field at all.
 */
const sections = [
  { title: 'Cook', videos: [createVideo('a'), createVideo('b')] },
  { title: 'Clean', videos: [createVideo('b')] },
  { title: 'Care' },
];

beforeEach(() => page.viewport(390, 844));

const open = (params?: object) => renderApp({ routes: [{ name: 'Main' }, { name: 'AboutVideos', params }] });

const player = () => document.querySelector('video');
/**
 * Undefined without a player, while paused, and also at time 0, so a film counts only once
 * playback has advanced.
 */
const getPlaying = () =>
  player()?.currentTime && !player()?.paused ? player()?.src.split('#')[1] : undefined;

test('a link plays its video when the list has loaded, and another link plays another video', async () => {
  // Only `Date` is faked. Real timers must keep running for polling and playback.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const app = await open({ videoId: 'b' });
  await expect.poll(() => app.actions.some(actions.getAboutVideos.match)).toBe(true);
  app.dispatch(actions.getAboutVideosSuccess(sections));
  await expect.poll(getPlaying).toBe('/720/b.mp4');

  vi.setSystemTime(Date.now() + 5000);
  // Full screen is mocked, so the document has no full-screen element, and this event looks like
  // the user leaving it.
  player()?.dispatchEvent(new Event('fullscreenchange'));
  await expect.poll(getPlaying).toBeUndefined();
  expect(getEvents('video.viewed')).toMatchObject([
    { type: 'howto', id: 'b', name: 'Film b', section_name: 'Cook', screen_name: 'AboutVideos' },
  ]);
  // An unknown ID must not block the next link.
  setParams({ videoId: 'gone' });
  setParams({ videoId: 'a' });
  await expect.poll(getPlaying).toBe('/720/a.mp4');
});

test('videos are listed by section, and a press plays one', async () => {
  const app = await open();
  app.dispatch(actions.getAboutVideosSuccess(sections));
  await expect.element(page.getByRole('heading', { name: 'CARE' })).toBeInTheDocument();
  await page.getByRole('button', { name: /Film a/ }).click();
  await expect.poll(getPlaying).toBe('/720/a.mp4');
});

test('if the browser refuses full screen after a link, the user can start the video', async () => {
  // Rejects one call only. The press on Watch below gets the resolving mock again.
  vi.mocked(HTMLVideoElement.prototype.requestFullscreen).mockRejectedValueOnce(new TypeError('Not allowed'));
  const app = await open({ videoId: 'b' });
  app.dispatch(actions.getAboutVideosSuccess(sections));
  const dialog = page.getByRole('dialog', { name: 'Film b' });
  await expect.element(dialog).toBeVisible();
  expect(getPlaying()).toBeUndefined();
  await dialog.getByRole('button', { name: 'Watch' }).click();
  await expect.poll(getPlaying).toBe('/720/b.mp4');
});

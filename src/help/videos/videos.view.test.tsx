import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setParams } from '@/navigation/navigationService';
import { helpActionCreators as actions } from '@/state/help/actions';
import { renderApp } from '@/testing/renderApp';
import type { FullScreenVideoProps } from '@/ui/shared/video/FullScreenVideo';

await import('./AboutVideos');

/** What the player was last given. */
const player = vi.hoisted(() => ({ props: {} as FullScreenVideoProps }));
vi.mock('@/ui/shared/video/FullScreenVideo', () => ({
  default: (props: FullScreenVideoProps) => {
    player.props = props;
    return null;
  },
}));

const film = (about_video_id: string) => ({
  about_video_id,
  title: `Film ${about_video_id}`,
  video: `https://films.example/${about_video_id}.mp4`,
});
const sections = [
  { title: 'Cook', videos: [film('a'), film('b')] },
  { title: 'Clean', videos: [film('b')] },
  { title: 'Care' },
];

beforeEach(() => page.viewport(390, 844));

const open = (params?: object) => renderApp({ routes: [{ name: 'Main' }, { name: 'AboutVideos', params }] });

test('a link plays its film once the films are there, and another link another one', async () => {
  const app = await open({ videoId: 'b' });
  await expect.poll(() => app.actions.some(actions.getAboutVideos.match)).toBe(true);
  app.dispatch(actions.getAboutVideosSuccess(sections));
  await expect
    .poll(() => player.props)
    .toMatchObject({
      isOpen: true,
      source: { uri: 'https://films.example/720/b.mp4' },
      analyticsParams: {
        type: 'howto',
        id: 'b',
        name: 'Film b',
        section_name: 'Cook',
        screen_name: 'AboutVideos',
      },
    });
  player.props.onClose?.();
  await expect.poll(() => player.props.isOpen).toBe(false);
  setParams({ videoId: 'gone' });
  setParams({ videoId: 'a' });
  await expect.poll(() => player.props).toMatchObject({ isOpen: true, analyticsParams: { id: 'a' } });
});

test('the films stand under their sections, and a press plays one', async () => {
  const app = await open();
  app.dispatch(actions.getAboutVideosSuccess(sections));
  await expect.element(page.getByRole('heading', { name: 'CARE' })).toBeInTheDocument();
  await page.getByRole('button', { name: /Film a/ }).click();
  await expect.poll(() => player.props).toMatchObject({ isOpen: true, analyticsParams: { id: 'a' } });
});

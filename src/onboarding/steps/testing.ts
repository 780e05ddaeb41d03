import { onTestFinished, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { pressWhenStill } from '@/testing/pressWhenStill';
import { renderApp } from '@/testing/renderApp';
import { advanceTimersUntil, nextFrame } from '@/testing/waitUntil';
import type { OnboardingRouteParams } from '../params';

type Start = Parameters<typeof renderApp>[0];

/** Opens a step for the appliance "D1" on top of another screen. Timers are mocked; `pass` advances them. */
export async function openTestStep(
  screen: ScreenName,
  params: OnboardingRouteParams,
  options: Omit<Start, 'routes'> = {},
) {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const app = await renderApp({ ...options, routes: [{ name: 'SignUp' }] });
  const analytics = { screen_content_id: 'D1', model_number: 'M' };
  navigate('OnboardingModal', { screen, params: { deviceId: 'D1', analytics, ...params } });
  await advanceTimersUntil(() => page.getByRole('heading').elements().length && app.getScreen() === screen);
  await nextFrame();

  async function pass(ms: number) {
    await nextFrame();
    await nextFrame();
    vi.advanceTimersByTime(ms);
    await nextFrame();
    return app.getScreen();
  }
  return {
    ...app,
    pass,
    count: (creator: { type: string }) => app.actions.filter(({ type }) => type === creator.type).length,
  };
}

export const press = (name: string) => pressWhenStill(page.getByRole('button', { name }));
export const isShown = (text: string) => page.getByText(text, { exact: true }).query() !== null;

import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { navigate } from '@/navigation/navigationService';
import { renderApp } from '@/testing/renderApp';

test('a step that the onboarding does not have is told, from outside and from inside', async () => {
  const app = await renderApp({ routes: [{ name: 'Main' }] });
  navigate('OnboardingModal', { screen: 'Basket' });
  await expect.poll(app.getRootScreens).toEqual(['Main', 'FourOhFour']);

  navigate('OnboardingModal', { screen: 'VerifyLater' });
  await expect.element(page.getByText(/NO PROBLEM/)).toBeVisible();
  navigate('OnboardingModal', { screen: 'Basket' });
  await expect.poll(app.getScreen).toBe('FourOhFour');
});

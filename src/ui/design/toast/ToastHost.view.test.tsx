import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { ToastHost } from '@/ui/design/toast/ToastHost';
import { toasts } from '@/ui/design/toast/toasts';

afterEach(() => toasts.hide());

test('a toast is announced, and a press runs its action', async () => {
  renderView(<ToastHost />);
  const region = () => document.querySelector('[aria-live="polite"]');
  // Wait for the empty region, because screen readers only announce changes of a region that already exists.
  await vi.waitFor(() => expect(region()).not.toBeNull());
  const onPress = vi.fn();
  toasts.show({ type: 'custom', text1: 'Recipe added', text2: 'View Basket', onPress });
  await expect.element(page.getByText('Recipe added')).toBeVisible();
  expect(region()?.textContent).toBe('Recipe addedView Basket');
  await page.getByRole('button', { name: 'Recipe added View Basket' }).click();
  expect(onPress).toHaveBeenCalledOnce();
});

test('a toast without an action closes when it is pressed', async () => {
  renderView(<ToastHost />);
  toasts.show({ type: 'custom', text1: 'Command Failed', props: { type: 'error', icon: 'caution' } });
  await page.getByText('Command Failed').click();
  await expect.element(page.getByText('Command Failed')).not.toBeInTheDocument();
});

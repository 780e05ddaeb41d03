import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { CookingStepItem } from './CookingStepItem';

test('the details of a step can be collapsed, and a press during the animation opens them again', async () => {
  const subItems = [{ title: 'Temperature', value: '350°F' }];
  renderView(<CookingStepItem step={{ title: 'Bake', subItems }} isLastItem={true} />);
  const header = page.getByRole('button', { name: 'Bake' });
  const details = page.getByText('350°F');
  const getHeight = () => details.element().closest('[style*="opacity"]')?.getBoundingClientRect().height;
  await expect.poll(getHeight).toBe(64);

  const press = () => (header.element() as HTMLElement).click();
  press();
  await expect.poll(getHeight).toBe(0);
  await expect.element(header).toHaveAttribute('aria-expanded', 'false');
  press();
  await expect.poll(getHeight).toBe(64);
  press();
  press();
  await expect.element(header).toHaveAttribute('aria-expanded', 'true');
  await expect.poll(getHeight).toBe(64);
});

test('a step without details shows its value and can’t be pressed', async () => {
  renderView(
    <CookingStepItem step={{ title: 'Preheat', value: '10 min', subItems: [] }} isLastItem={false} />,
  );
  await expect.element(page.getByText('10 min')).toBeVisible();
  expect(page.getByRole('button').query()).toBeNull();
});

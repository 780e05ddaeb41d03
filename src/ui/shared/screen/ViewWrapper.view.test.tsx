import { useState } from 'react';
import { Text, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { ViewWrapper, type ViewWrapperProps } from './ViewWrapper';

const title = { label: 'Rename probe' };
const save = { children: 'Save', onPress: vi.fn() };
const both = { error: 'Not saved', successMessage: 'Saved' };

test.each<[string, ViewWrapperProps, string | undefined]>([
  ['an error stands under the title', { title, error: 'Not saved' }, 'Not saved'],
  ['without a title there is no place for it', { error: 'Not saved' }, undefined],
  ['a success hides the error', { title, ...both }, 'Saved'],
  ['at the bottom it needs no title', { errorPosition: 'bottom', error: 'Not saved' }, 'Not saved'],
  [
    'at the bottom it stands above the buttons',
    { errorPosition: 'bottom', footer: [save], ...both },
    'Saved',
  ],
])('%s', async (_name, props, message) => {
  renderView(
    <ViewWrapper {...props}>
      <Text>Content</Text>
    </ViewWrapper>,
  );
  await expect.element(page.getByText('Content')).toBeVisible();
  const messages = page.getByText(/^(Not saved|Saved)$/).elements();
  expect(messages.map((view) => view.textContent)).toEqual(message ? [message] : []);
});

test('buttons come as records or as ready views, and stand at the foot of a short screen', async () => {
  const onPress = vi.fn();
  renderView(
    <ViewWrapper footer={[{ ...save, onPress }, <Text key="terms">Terms</Text>]}>
      <Text>Content</Text>
    </ViewWrapper>,
  );
  await page.getByRole('button', { name: 'Save' }).click();
  expect(onPress).toHaveBeenCalledOnce();
  const { bottom } = page.getByText('Terms').element().getBoundingClientRect();
  expect(window.innerHeight - bottom).toBe(16);
  // The place of the missing bar stays free.
  expect(page.getByText('Content').element().getBoundingClientRect().top).toBe(62);
});

test.each([
  [true, 'after'],
  [false, 'below'],
])('long content (scrolled by the screen: %s) leaves the buttons %s it', async (isScrollable) => {
  renderView(
    <ViewWrapper isScrollable={isScrollable} footer={[save]}>
      <View style={{ height: 2000 }} />
    </ViewWrapper>,
  );
  const button = page.getByRole('button', { name: 'Save' });
  await expect.element(button).toBeInTheDocument();
  const { bottom } = button.element().getBoundingClientRect();
  expect(bottom > window.innerHeight).toBe(isScrollable);
});

test('a message at the bottom can be pressed', async () => {
  const retry = vi.fn();
  renderView(<ViewWrapper errorPosition="bottom" error="Not saved. Try again" handleErrorOnPress={retry} />);
  await page.getByRole('button', { name: 'Not saved. Try again' }).click();
  expect(retry).toHaveBeenCalledOnce();
  // Nor does the margin around it that takes the finger make the page wider.
  const rights = [...document.querySelectorAll('body *')].map((view) => view.getBoundingClientRect().right);
  expect(Math.max(...rights)).toBeLessThanOrEqual(window.innerWidth);
});

function Form() {
  const [error, setError] = useState<string>();
  return (
    <ViewWrapper title={title} error={error} footer={[{ ...save, onPress: () => setError('Not saved') }]}>
      <View style={{ height: 2000 }} />
    </ViewWrapper>
  );
}

test('an error at the top is seen by a person who presses a button below it', async () => {
  renderView(<Form />);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.element(page.getByText('Not saved')).toBeInViewport();
});

/*
 * Checks the screen frame in a browser page: which message appears and where, and how the footer
 * behaves with short and long content. Most tests render the frame directly with fixed props and
 * measure positions against the window. The last one needs an error that appears later, so it uses
 * a small component with state.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { ViewWrapper, type ViewWrapperProps } from './ViewWrapper';

const title = { label: 'Rename probe' };
/**
 * Shared by several tests. Where a press matters, the handler is replaced by one that belongs to
 * the test.
 */
const save = { children: 'Save', onPress: vi.fn() };
const both = { error: 'Not saved', successMessage: 'Saved' };

// Each case has a name, the props and the one message that should be shown, or undefined for none.
test.each<[string, ViewWrapperProps, string | undefined]>([
  ['an error is shown below the title', { title, error: 'Not saved' }, 'Not saved'],
  ['an error isn’t shown without a title', { error: 'Not saved' }, undefined],
  ['a success hides the error', { title, ...both }, 'Saved'],
  ['an error at the bottom needs no title', { errorPosition: 'bottom', error: 'Not saved' }, 'Not saved'],
  [
    'a message at the bottom is shown above the buttons',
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
  // The pattern matches both possible texts, so a case also fails if the error is shown beside the
  // confirmation, or if a message appears twice.
  const messages = page.getByText(/^(Not saved|Saved)$/).elements();
  expect(messages.map((view) => view.textContent)).toEqual(message ? [message] : []);
});

test('the elements at the bottom can be records or views, and stay at the bottom of a screen with little content', async () => {
  const onPress = vi.fn();
  renderView(
    <ViewWrapper footer={[{ ...save, onPress }, <Text key="terms">Terms</Text>]}>
      <Text>Content</Text>
    </ViewWrapper>,
  );
  await page.getByRole('button', { name: 'Save' }).click();
  expect(onPress).toHaveBeenCalledOnce();
  const { bottom } = page.getByText('Terms').element().getBoundingClientRect();
  // With little content, the body grows to fill the screen and pushes the footer down, so the last
  // item ends 16 pixels above the window's edge.
  expect(window.innerHeight - bottom).toBe(16);
  // The space of the missing bar stays empty.
  expect(page.getByText('Content').element().getBoundingClientRect().top).toBe(62);
});

// The content of 2000 pixels is meant to be taller than the window. If the screen scrolls, the
// footer follows the content and starts out below the window's edge. If it doesn't, the body only
// gets the remaining height and the footer stays in view.
test.each([
  [true, 'after'],
  [false, 'below'],
])('with long content (scrolled by the screen: %s), the buttons are %s it', async (isScrollable) => {
  renderView(
    <ViewWrapper isScrollable={isScrollable} footer={[save]}>
      <View style={{ height: 2000 }} />
    </ViewWrapper>,
  );
  const button = page.getByRole('button', { name: 'Save' });
  // The button may be outside the window here, so the test waits for its presence only.
  await expect.element(button).toBeInTheDocument();
  const { bottom } = button.element().getBoundingClientRect();
  expect(bottom > window.innerHeight).toBe(isScrollable);
});

test('a message at the bottom can be pressed', async () => {
  const retry = vi.fn();
  renderView(<ViewWrapper errorPosition="bottom" error="Not saved. Try again" handleErrorOnPress={retry} />);
  // The message is pressable because a handler is given. Without one, the area around it is
  // disabled.
  await page.getByRole('button', { name: 'Not saved. Try again' }).click();
  expect(retry).toHaveBeenCalledOnce();
  // The press area around the message doesn't make the page wider.
  const rights = [...document.querySelectorAll('body *')].map((view) => view.getBoundingClientRect().right);
  expect(Math.max(...rights)).toBeLessThanOrEqual(window.innerWidth);
});

/**
 * Starts without an error and sets one when Save is pressed. The tall content keeps the title and
 * the button too far apart to be seen together.
 */
function Form() {
  const [error, setError] = useState<string>();
  return (
    <ViewWrapper title={title} error={error} footer={[{ ...save, onPress: () => setError('Not saved') }]}>
      <View style={{ height: 2000 }} />
    </ViewWrapper>
  );
}

test('an error at the top becomes visible after a press on a button at the bottom', async () => {
  renderView(<Form />);
  await page.getByRole('button', { name: 'Save' }).click();
  // Being visible wouldn't be enough, since an element that is scrolled out of the window can also
  // count as visible.
  await expect.element(page.getByText('Not saved')).toBeInViewport();
});

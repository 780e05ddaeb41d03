import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { keepAnimationEnds } from './ownAnimationEnds';

const MS = 500;

/** A page with a list, which goes with it. */
function Pages() {
  const [isOpen, setOpen] = useState(true);
  return (
    <View>
      <Pressable role="button" onPress={() => setOpen(false)}>
        <Text>close</Text>
      </Pressable>
      {isOpen && (
        <View>
          <Animated.View exiting={FadeOut.duration(MS)}>
            {['Beef', 'Salmon'].map((name) => (
              <Animated.View key={name} entering={FadeIn.duration(MS)}>
                <Text>{name}</Text>
              </Animated.View>
            ))}
          </Animated.View>
        </View>
      )}
    </View>
  );
}

/** What has failed outside of the test. */
function watchErrors() {
  const errors: string[] = [];
  const onError = (event: ErrorEvent) => {
    event.preventDefault();
    errors.push(event.message);
  };
  window.addEventListener('error', onError);
  onTestFinished(() => window.removeEventListener('error', onError));
  return errors;
}

const beef = page.getByText('Beef');
const getMoving = () => {
  const row = beef.query()?.parentElement;
  return { row: row?.getAnimations().length, list: row?.parentElement?.getAnimations().length };
};
const close = () => (page.getByRole('button', { name: 'close' }).element() as HTMLElement).click();

test('the rows of a list that leaves don’t come in again', async () => {
  keepAnimationEnds();
  renderView(<Pages />);
  await vi.waitFor(() => expect(getMoving()).toEqual({ row: 1, list: 0 }));
  await vi.waitFor(() => expect(getMoving()).toEqual({ row: 0, list: 0 }));
  close();
  await vi.waitFor(() => expect(getMoving()).toEqual({ row: 0, list: 1 }));
  await expect.element(beef).not.toBeInTheDocument();
});

test('a list leaves once, also while its rows are still coming in', async () => {
  keepAnimationEnds();
  const errors = watchErrors();
  renderView(<Pages />);
  await vi.waitFor(() => expect(getMoving()).toEqual({ row: 1, list: 0 }));
  close();
  await vi.waitFor(() => expect(getMoving()).toEqual({ row: 1, list: 1 }));
  await expect.element(beef).not.toBeInTheDocument();
  // The browser tells all ends of a frame one after the other.
  await new Promise(requestAnimationFrame);
  expect(errors).toEqual([]);
});

import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';

const MS = 500;

/** A page with an animated list. The button closes the page, which also removes the list. */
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

/** Collects errors that are thrown outside of the test. */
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

/** Records which views start and end an animation. Views are identified by their text. */
function watchMoves() {
  const moves: string[] = [];
  const types = { animationstart: 'begins', animationend: 'ends' };
  for (const [type, name] of Object.entries(types)) {
    const note = ({ target }: Event) => moves.push(`${(target as Element).textContent} ${name}`);
    window.addEventListener(type, note, { capture: true });
    onTestFinished(() => window.removeEventListener(type, note, { capture: true }));
  }
  return moves;
}

const beef = page.getByText('Beef');
const close = () => (page.getByRole('button', { name: 'close' }).element() as HTMLElement).click();

test('the rows of a list that fades out don’t fade in again', async () => {
  const moves = watchMoves();
  renderView(<Pages />);
  await vi.waitFor(() => expect(moves).toEqual(['Beef begins', 'Salmon begins', 'Beef ends', 'Salmon ends']));
  close();
  await expect.element(beef).not.toBeInTheDocument();
  expect(moves.slice(4)).toEqual(['BeefSalmon begins', 'BeefSalmon ends']);
});

test('a list fades out once, even while its rows are still fading in', async () => {
  const errors = watchErrors();
  const moves = watchMoves();
  // Close right after the first animation has started: the rows are then still fading in, even on a slow machine.
  window.addEventListener('animationstart', () => requestAnimationFrame(close), { once: true });
  renderView(<Pages />);
  await vi.waitFor(() => expect(moves.at(-1)).toBe('BeefSalmon ends'));
  await expect.element(beef).not.toBeInTheDocument();
  expect(moves.filter((move) => move.startsWith('BeefSalmon'))).toEqual([
    'BeefSalmon begins',
    'BeefSalmon ends',
  ]);
  // Wait for the next frame, because the browser sends all end events of a frame one after the other.
  await new Promise(requestAnimationFrame);
  expect(errors).toEqual([]);
});

/*
 * Checks how the view below a RearrangedView moves when taller content replaces the old, with and
 * without reduced motion. A press raises `rows` from 1 to 3, which changes the arrangement and the
 * content height together, from 50 to 150 px, so the view below ends up 100 px lower. The test
 * collects the distinct offsets on the way and compares them in order.
 */
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { Pressable, Text, View } from 'react-native';
import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { setMotionPreference } from '@/testing/stillPage';
import { awaitStableValue, waitUntil } from '@/testing/waitUntil';
import { RearrangedView } from './RearrangedView';

// Keeps the reduced motion of the second case from carrying over to a later test.
afterEach(() => setMotionPreference('no-preference'));

function Screen() {
  const [rows, setRows] = useState(1);
  return (
    <View>
      <Pressable role="button" onPress={() => setRows(3)}>
        <Text>add</Text>
      </Pressable>
      <RearrangedView arrangement={rows}>
        <View style={{ height: rows * 50 }}>
          <Text>content</Text>
        </View>
      </RearrangedView>
      <View testID="below" />
    </View>
  );
}

// The animation library doesn't run style transitions in tests, so the position changes in one step at the end of the
// wait.
test.each([
  ['waits until there is space for the new content', 'no-preference', [0, 100]],
  ['moves at once for users who prefer reduced motion', 'reduce', [100]],
] as const)('the view below replaced content %s', async (_, motion, expected) => {
  await setMotionPreference(motion);
  renderView(<Screen />);
  const below = page.getByTestId('below');
  await expect.element(below).toBeInTheDocument();
  const getTop = () => below.element().getBoundingClientRect().top;
  const start = await awaitStableValue(getTop);

  // Renders the new rows before the first sample is taken. Otherwise the reduced motion case could
  // still record the old offset 0.
  flushSync(() => (page.getByRole('button', { name: 'add' }).element() as HTMLElement).click());
  const places = new Set<number>();
  // `add` returns the set, so each check records the current offset and also looks for the final
  // one. A set drops repeats and keeps the order of arrival, which gives [0, 100] or [100].
  await waitUntil(() => places.add(getTop() - start).has(100));
  expect([...places]).toEqual(expected);
  await expect.element(page.getByText('content')).toBeVisible();
});

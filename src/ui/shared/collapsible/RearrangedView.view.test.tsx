import { useState } from 'react';
import { flushSync } from 'react-dom';
import { Pressable, Text, View } from 'react-native';
import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { setMotion } from '@/testing/rest';
import { settle, waitUntil } from '@/testing/waitUntil';
import { RearrangedView } from './RearrangedView';

afterEach(() => setMotion('no-preference'));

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

// The animation library moves nothing by style sheets in tests: the place changes at the end of the wait.
test.each([
  ['waits until the new content has its room', 'no-preference', [0, 100]],
  ['is in its new place at once for people who want no motion', 'reduce', [100]],
] as const)('what stands below content that is arranged anew %s', async (_, motion, expected) => {
  await setMotion(motion);
  renderView(<Screen />);
  const below = page.getByTestId('below');
  await expect.element(below).toBeInTheDocument();
  const getTop = () => below.element().getBoundingClientRect().top;
  const start = await settle(getTop);

  flushSync(() => (page.getByRole('button', { name: 'add' }).element() as HTMLElement).click());
  const places = new Set<number>();
  await waitUntil(() => places.add(getTop() - start).has(100));
  expect([...places]).toEqual(expected);
  await expect.element(page.getByText('content')).toBeVisible();
});

/*
 * Checks in a browser that pressable rows don't enter their hovered state while a wheel moves them
 * below a resting mouse. Each row's render function records the row when it is drawn as hovered.
 */
import { Pressable, ScrollView, Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { restMouseWhileScrolling } from './restWhileScrolling';

test('controls that a wheel moves under the mouse are not drawn anew', async () => {
  restMouseWhileScrolling();
  const drawn = vi.fn();
  renderView(
    <ScrollView style={{ height: 400 }}>
      {Array.from({ length: 30 }, (_, row) => (
        <Pressable key={String(row)} style={{ height: 100 }}>
          {(state) => {
            // React Native's type for the state lacks `hovered`, which the web library adds, hence
            // the cast.
            if ((state as { hovered?: boolean }).hovered) drawn(row);
            return <Text>{`Row ${row}`}</Text>;
          }}
        </Pressable>
      ))}
    </ScrollView>,
  );
  await userEvent.hover(page.getByText('Row 1', { exact: true }));
  expect(drawn).toHaveBeenCalledWith(1);
  // Row 1 was drawn as hovered by the real mouse movement above. Only rows that are hovered during
  // the scrolling may count from here on.
  drawn.mockClear();
  await userEvent.wheel(page.getByText('Row 1', { exact: true }), { delta: { y: 900 }, times: 3 });
  await expect.element(page.getByText('Row 28')).toBeInViewport();
  expect(drawn).not.toHaveBeenCalled();
});

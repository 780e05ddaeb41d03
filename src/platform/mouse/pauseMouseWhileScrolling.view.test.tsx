/*
 * Wheels a list in a browser while the mouse rests on it, and checks that the rows passing below
 * the pointer report no mouse enter.
 */
import { ScrollView, Text, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { pauseMouseWhileScrolling } from './pauseMouseWhileScrolling';

test('views that scroll past below the mouse receive no mouse events', async () => {
  pauseMouseWhileScrolling();
  const onMouse = vi.fn();
  renderView(
    <ScrollView style={{ height: 400 }}>
      {Array.from({ length: 30 }, (_, row) => (
        <View key={String(row)} style={{ height: 100 }} {...{ onMouseEnter: () => onMouse(row) }}>
          <Text>{`Row ${row}`}</Text>
        </View>
      ))}
    </ScrollView>,
  );
  await userEvent.hover(page.getByText('Row 1', { exact: true }));
  expect(onMouse).toHaveBeenCalledWith(1);
  // The hover has shown that the rows do report the mouse. Forget that call, so that only those
  // made during the scrolling count.
  onMouse.mockClear();
  // The content is 30 × 100 = 3000 high in a view of 400, so it can scroll by 2600. Three steps of
  // 900 reach its end, where Row 28 is visible.
  await userEvent.wheel(page.getByText('Row 1', { exact: true }), { delta: { y: 900 }, times: 3 });
  await expect.element(page.getByText('Row 28')).toBeInViewport();
  expect(onMouse).not.toHaveBeenCalled();
});

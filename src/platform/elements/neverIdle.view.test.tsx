import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';

// Simulates a slow phone, whose page may never be idle. The library stores this function when it loads, so it must be
// imported afterwards.
vi.stubGlobal('requestIdleCallback', (task: () => void, { timeout }: IdleRequestOptions = {}) =>
  timeout ? setTimeout(task, timeout) : 0,
);
const { FlatList, Text } = await import('react-native');
const { renderView } = await import('@/testing/renderView');

test('a list renders the rows below the window even if the page is never idle', async () => {
  const renderItem = ({ item }: { item: string }) => <Text style={{ height: 900 }}>{item}</Text>;
  renderView(<FlatList data={['first', 'last']} initialNumToRender={1} renderItem={renderItem} />);
  await expect.element(page.getByText('last')).toBeInTheDocument();
});

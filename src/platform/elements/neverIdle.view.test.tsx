import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';

// A slow phone's page may never be idle. The library keeps the browser's function when it is loaded, so that comes after this.
vi.stubGlobal('requestIdleCallback', (task: () => void, { timeout }: IdleRequestOptions = {}) =>
  timeout ? setTimeout(task, timeout) : 0,
);
const { FlatList, Text } = await import('react-native');
const { renderView } = await import('@/testing/renderView');

test('a list draws what lies below the window on a page that is never idle', async () => {
  const renderItem = ({ item }: { item: string }) => <Text style={{ height: 900 }}>{item}</Text>;
  renderView(<FlatList data={['first', 'last']} initialNumToRender={1} renderItem={renderItem} />);
  await expect.element(page.getByText('last')).toBeInTheDocument();
});

import { NavigationContainer } from '@react-navigation/native';
import { Text, View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import { VideoFlatList } from './VideoFlatList';
import { useVideoFlatList } from './videoListContext';

afterEach(() => void vi.useRealTimers());

const rows = ['soup', '', 'stew', '', 'pie', '', 'cake', '', 'bread'];
const HEIGHT = 200;

function Row({ id }: { id: string }) {
  const isPaused = useVideoFlatList(id);
  return (
    <View style={{ height: HEIGHT }}>
      <Text>{id && !isPaused ? `plays ${id}` : id}</Text>
    </View>
  );
}

test('the lowest video in sight plays, and the choice waits until the list stands still', async () => {
  await page.viewport(390, 3.5 * HEIGHT);
  const onScrollPause = vi.fn();
  renderView(
    <NavigationContainer>
      <VideoFlatList
        testID="feed"
        data={rows}
        keyExtractor={(_id, index) => String(index)}
        renderItem={({ item }) => <Row id={item} />}
        initialNumToRender={rows.length}
        videoIdExtractor={(id) => id}
        onScrollPause={onScrollPause}
      />
    </NavigationContainer>,
  );
  const playing = () =>
    page
      .getByText(/^plays/)
      .elements()
      .map(({ textContent }) => textContent);
  await expect.poll(playing).toEqual(['plays stew']);
  expect(onScrollPause.mock.calls[0]).toEqual([{ viewableItems: [], changed: [] }]);

  const list = page.getByTestId('feed').element();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const events: string[] = [];
  for (const name of ['scroll', 'scrollend']) {
    list.addEventListener(name, () => events.push(name));
  }
  list.scroll({ top: 3 * HEIGHT, behavior: 'smooth' });
  await waitUntil(() => events.length);
  vi.advanceTimersByTime(50);
  const before = onScrollPause.mock.calls.length;
  await waitUntil(() => events.includes('scrollend'));
  vi.advanceTimersByTime(49);
  await nextFrame();
  expect(playing()).toEqual(['plays stew']);
  expect(onScrollPause).toHaveBeenCalledTimes(before);
  vi.advanceTimersByTime(1);
  await waitUntil(() => playing().includes('plays pie'));
  expect(playing()).toEqual(['plays pie']);
  expect(onScrollPause).toHaveBeenCalledTimes(before + 1);
});

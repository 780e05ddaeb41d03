import { ScrollView, View } from 'react-native';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useAppSelector } from '@/state/access/hooks';
import { appActionCreators } from '@/state/app/actions';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { awaitStableValue } from '@/testing/waitUntil';
import { Typography } from '@/ui/design/theme/Typography';
import { PauseWhenOffscreen } from './PauseWhenOffscreen';

const onRender = vi.fn();

function Clock({ name }: { name: string }) {
  const hasDrift = useAppSelector(hasTimeDriftSelector);
  onRender(name);
  return <Typography>{`${name}: ${hasDrift ? 'wrong' : 'right'}`}</Typography>;
}

test('a view outside the window receives a change when it becomes visible', async () => {
  const { store, dispatch } = startTestStore();
  renderView(
    <Provider store={store}>
      <ScrollView>
        <PauseWhenOffscreen>
          <Clock name="Upper" />
        </PauseWhenOffscreen>
        <View style={{ height: 3000 }} />
        <PauseWhenOffscreen>
          <Clock name="Lower" />
        </PauseWhenOffscreen>
      </ScrollView>
    </Provider>,
  );
  await expect.element(page.getByText('Upper: right')).toBeVisible();
  await awaitStableValue(() => onRender.mock.calls.length);
  onRender.mockClear();
  dispatch(appActionCreators.setHasTimeDrift(true));
  await expect.element(page.getByText('Upper: wrong')).toBeVisible();
  expect(onRender.mock.calls).toEqual([['Upper']]);
  page.getByText('Lower: right').element().scrollIntoView();
  await expect.element(page.getByText('Lower: wrong')).toBeVisible();
});

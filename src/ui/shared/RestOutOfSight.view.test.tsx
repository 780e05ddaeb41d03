import { ScrollView, View } from 'react-native';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useAppSelector } from '@/state/access/hooks';
import { appActionCreators } from '@/state/app/actions';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { settle } from '@/testing/waitUntil';
import { Typography } from '@/ui/design/theme/Typography';
import { RestOutOfSight } from './RestOutOfSight';

const drawn = vi.fn();

function Clock({ name }: { name: string }) {
  const hasDrift = useAppSelector(hasTimeDriftSelector);
  drawn(name);
  return <Typography>{`${name}: ${hasDrift ? 'wrong' : 'right'}`}</Typography>;
}

test('what lies outside of the window hears of a change when it comes into sight', async () => {
  const { store, dispatch } = startTestStore();
  renderView(
    <Provider store={store}>
      <ScrollView>
        <RestOutOfSight>
          <Clock name="Upper" />
        </RestOutOfSight>
        <View style={{ height: 3000 }} />
        <RestOutOfSight>
          <Clock name="Lower" />
        </RestOutOfSight>
      </ScrollView>
    </Provider>,
  );
  await expect.element(page.getByText('Upper: right')).toBeVisible();
  await settle(() => drawn.mock.calls.length);
  drawn.mockClear();
  dispatch(appActionCreators.setHasTimeDrift(true));
  await expect.element(page.getByText('Upper: wrong')).toBeVisible();
  expect(drawn.mock.calls).toEqual([['Upper']]);
  page.getByText('Lower: right').element().scrollIntoView();
  await expect.element(page.getByText('Lower: wrong')).toBeVisible();
});

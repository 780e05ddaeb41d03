import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { type Locator, page } from 'vitest/browser';
import { tooltipActionCreators as actions } from '@/state/tooltip/actions';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import { Drawer } from '@/ui/design/controls/drawer/Drawer';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { dialogs } from '../modal/dialogs';
import { modalPortal } from '../modal/modalPortal';
import { Tooltip } from './Tooltip';

await import('@/ui/design/legacy/tooltip/TipContainer');

beforeEach(() => page.viewport(360, 640));

const Stack = createNativeStackNavigator();

/** A graph's button with its hint, so far down a page, and one that takes it away. */
function Graph({ top, hasDrawer }: { top: number; hasDrawer: boolean }) {
  const [isShown, setShown] = useState(true);
  const [isOpen, setOpen] = useState(hasDrawer);
  return (
    <ScrollView>
      <Drawer isOpen={isOpen}>
        <DeprecatedButton onPress={() => setOpen(false)}>Done</DeprecatedButton>
      </Drawer>
      <DeprecatedButton onPress={() => setShown(false)}>Hide</DeprecatedButton>
      <View style={{ height: top }} />
      {isShown && (
        <Tooltip id="liveGraph" isDue={true}>
          <DeprecatedButton onPress={vi.fn()}>Graph</DeprecatedButton>
        </Tooltip>
      )}
      <View style={{ height: 1000 }} />
    </ScrollView>
  );
}

function open(top = 200, hasDrawer = false) {
  const app = startTestStore({ state: { Tooltip: {} } });
  renderView(
    <DialogStage store={app.store}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="Graph">{() => <Graph {...{ top, hasDrawer }} />}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </DialogStage>,
  );
  return { ...app, current: () => app.getState().Tooltip.currentTooltipId };
}

const button = (name: string) => page.getByRole('button', { name });
const getTop = (target: Locator) => target.element().getBoundingClientRect().top;
const hint = page.getByText('To see the live cooking graph toggle the view below.');

test('a hint waits until what it points at is in sight', async () => {
  const { current } = open(900);
  await expect.element(button('Hide')).toBeVisible();
  // Where it is in sight at once, a hint is there after two frames.
  for (let frame = 0; frame < 10; frame++) await nextFrame();
  expect(current()).toBeNull();
  button('Graph').element().scrollIntoView({ block: 'end' });
  await expect.element(hint).toBeVisible();
});

test('a hint waits until no drawer of the page lies over what it points at', async () => {
  open(200, true);
  await expect.element(button('Done')).toBeVisible();
  for (let frame = 0; frame < 10; frame++) await nextFrame();
  expect(hint.query()).toBeNull();
  await button('Done').click();
  await expect.element(hint).toBeVisible();
});

test('a hint makes way for a dialog, and comes back after it', async () => {
  onTestFinished(closeDialogs);
  open();
  await expect.element(hint).toBeVisible();
  const { modalID } = modalPortal.show('InfoDrawer', { title: 'Steak is done' });
  await expect.element(page.getByText('Steak is done')).toBeVisible();
  await expect.element(hint).not.toBeInTheDocument();
  dialogs.hide(modalID);
  await expect.element(hint).toBeVisible();
});

test.each([
  ['pressing anywhere on it', () => hint.click()],
  ['pressing what it points at', () => button('Graph').click()],
  ['what it points at going away', () => button('Hide').click()],
])('%s puts a hint away, and makes room for the next', async (_way, putAway) => {
  const { current, dispatch, getState } = open();
  await expect.element(hint).toBeVisible();
  dispatch(actions.setId('smartBar'));
  expect(current()).toBe('liveGraph');
  await putAway();
  await expect.element(hint).not.toBeInTheDocument();
  dispatch(actions.setId('smartBar'));
  expect(current()).toBe('smartBar');
  expect(getState().Tooltip.shownTooltipIds).toEqual(['liveGraph', 'smartBar']);
});

function touch(target: Locator): void {
  const { x, y } = target.element().getBoundingClientRect();
  const place = { clientX: x + 1, clientY: y + 1, bubbles: true };
  target.element().dispatchEvent(new PointerEvent('pointerdown', place));
}
const pressEscape = () => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));

test.each([
  ['touches something else', () => touch(button('Hide'))],
  ['presses Escape', pressEscape],
])('a hint makes way for whoever %s, once it could be read', async (_way, goOn) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { current } = open();
  const gotIt = button('GOT IT');
  const isInPlace = () => getTop(gotIt) < getTop(button('Graph')) && getTop(gotIt) > getTop(button('Hide'));
  await expect.poll(isInPlace).toBe(true);
  goOn();
  vi.setSystemTime(Date.now() + 2000);
  touch(gotIt);
  expect(current()).toBe('liveGraph');
  goOn();
  expect(current()).toBeNull();
});

test('a hint opens to the side that has room for it', async () => {
  open(0);
  await expect.poll(() => getTop(button('GOT IT')) > getTop(button('Graph'))).toBe(true);
});

test('the time of a hint that was put away does not end the next one', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { current, dispatch } = open();
  await waitUntil(() => {
    vi.advanceTimersByTime(10);
    return hint.query();
  });
  dispatch(actions.clearId());
  dispatch(actions.setId('smartBar'));
  await waitUntil(() => !hint.query());
  vi.advanceTimersByTime(120_000);
  expect(current()).toBe('smartBar');
});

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

/**
 * A page with a button at which a hint points, `top` points from the top of the page. Another button removes the first
 * one.
 */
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
        <Tooltip id="liveGraph" isShownAtOnce={true}>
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

test('a hint waits until its target is visible', async () => {
  const { current } = open(900);
  await expect.element(button('Hide')).toBeVisible();
  // Wait longer than a hint needs to appear, which is two frames.
  for (let frame = 0; frame < 10; frame++) await nextFrame();
  expect(current()).toBeNull();
  button('Graph').element().scrollIntoView({ block: 'end' });
  await expect.element(hint).toBeVisible();
});

test('a hint waits until no drawer covers its target', async () => {
  open(200, true);
  await expect.element(button('Done')).toBeVisible();
  for (let frame = 0; frame < 10; frame++) await nextFrame();
  expect(hint.query()).toBeNull();
  await button('Done').click();
  await expect.element(hint).toBeVisible();
});

test('a hint is hidden while a dialog is open, and returns after it', async () => {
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
  ['a press anywhere on it', () => hint.click()],
  ['a press on the element that it points at', () => button('Graph').click()],
  ['the disappearance of the element that it points at', () => button('Hide').click()],
])('%s closes a hint, and the next one can appear', async (_way, closeHint) => {
  const { current, dispatch, getState } = open();
  await expect.element(hint).toBeVisible();
  dispatch(actions.setId('smartBar'));
  expect(current()).toBe('liveGraph');
  await closeHint();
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
])('if the user %s, a hint closes, but not before the user could read it', async (_way, closeHint) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { current } = open();
  const gotIt = button('GOT IT');
  const isInPlace = () => getTop(gotIt) < getTop(button('Graph')) && getTop(gotIt) > getTop(button('Hide'));
  await expect.poll(isInPlace).toBe(true);
  closeHint();
  vi.setSystemTime(Date.now() + 2000);
  touch(gotIt);
  expect(current()).toBe('liveGraph');
  closeHint();
  expect(current()).toBeNull();
});

test('a hint opens on the side that has room for it', async () => {
  open(0);
  await expect.poll(() => getTop(button('GOT IT')) > getTop(button('Graph'))).toBe(true);
});

test('the timeout of a closed hint doesn’t close the next one', async () => {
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

import { useState } from 'react';
import { flushSync } from 'react-dom';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wait } from '@/base/wait';
import { putFinger } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { setTextSize } from '@/testing/textSize';
import { RefreshControlLoader } from './RefreshControlLoader';
import { SwipeActionRow } from './SwipeActionRow';
import { TopTabBar, type TopTabBarProps } from './TopTabBar';
import { useRowsAhead } from './useRowsAhead';

const drawn = vi.fn();
const Own = () => <Text>My cooks</Text>;
const Joined = () => {
  drawn();
  return <Text>Cooks I joined</Text>;
};
const Saved = () => <Text>Saved cooks</Text>;
const tabs: TopTabBarProps['tabs'] = [
  { key: 'own', title: 'Own', component: Own },
  { key: 'joined', title: 'Joined', component: Joined },
  { key: 'saved', title: 'Saved', component: Saved },
];

const tab = (name: string) => page.getByRole('tab', { name });
const expectSelected = (name: string) => expect.element(tab(name)).toHaveAttribute('aria-selected', 'true');

test.each([false, true])(
  'tabs turn the pages, which are drawn when they are first shown (in a scrolling page: %s)',
  async (isScrollViewChild) => {
    drawn.mockClear();
    renderView(
      <View style={{ flex: 1 }}>
        <TopTabBar tabs={tabs} isScrollViewChild={isScrollViewChild} />
      </View>,
    );
    await expectSelected('Own');
    await expect.element(page.getByText('My cooks')).toBeInViewport();

    await tab('Saved').click();
    await expectSelected('Saved');
    await expect.element(page.getByText('Saved cooks')).toBeInViewport();
    expect(drawn).not.toHaveBeenCalled();

    (tab('Joined').element() as HTMLElement).focus();
    await userEvent.keyboard(' ');
    await expect.element(page.getByText('Cooks I joined')).toBeInViewport();
    await expectSelected('Joined');
  },
);

test('enlarged tabs have a line of their own each', async () => {
  setTextSize(2);
  renderView(<TopTabBar tabs={tabs} isScrollViewChild={true} />);
  await tab('Joined').click();
  await expectSelected('Joined');
  const tops = tabs.map(({ title }) => tab(title).element().getBoundingClientRect().top);
  expect(new Set(tops).size).toBe(tabs.length);
});

const findPages = () =>
  [...document.querySelectorAll('*')].find(
    ({ clientWidth, scrollWidth }) => clientWidth > 0 && scrollWidth > 2 * clientWidth,
  );

test('a swipe selects the tab of the page', async () => {
  renderView(
    <View style={{ flex: 1 }}>
      <TopTabBar tabs={tabs} />
    </View>,
  );
  await expect.element(page.getByText('My cooks')).toBeInViewport();
  const pages = findPages();
  pages?.scroll({ left: pages.clientWidth, behavior: 'smooth' });
  await expectSelected('Joined');
  await expect.element(page.getByText('Cooks I joined')).toBeInViewport();
});

test('a caller chooses the tab that is open at first', async () => {
  const setIndex = vi.fn();
  renderView(
    <View style={{ flex: 1 }}>
      <TopTabBar tabs={tabs} index={2} setIndex={setIndex} />
    </View>,
  );
  await expect.element(page.getByText('Saved cooks')).toBeInViewport();
  await expectSelected('Saved');
  expect(setIndex).not.toHaveBeenCalled();
});

let setCovered: (isCovered: boolean) => void;

/** In browsers, the screens below the open one are not displayed. */
function History() {
  const [isCovered, setState] = useState(false);
  setCovered = setState;
  return (
    <View collapsable={false} style={{ flex: 1, display: isCovered ? 'none' : 'flex' }}>
      <TopTabBar tabs={tabs} />
    </View>
  );
}

test('a person who comes back from another screen finds the tab that was open', async () => {
  renderView(<History />);
  await tab('Joined').click();
  const content = page.getByText('Cooks I joined');
  await expect.element(content).toBeInViewport();
  const pages = findPages();
  await expect.poll(() => pages?.scrollLeft).toBe(pages?.clientWidth);
  flushSync(() => setCovered(true));
  // The browser may tell that they stand at their start before it tells that they have no size.
  pages?.dispatchEvent(new Event('scroll'));
  await expect.element(content).not.toBeVisible();
  // The views are measured, and pages scroll, a moment later.
  await wait(200);
  setCovered(false);
  await wait(200);
  await expectSelected('Joined');
  await expect.element(content).toBeInViewport();
});

function Favorites({ setIndex }: { setIndex: (index: number) => void }) {
  const [isLoaded, setLoaded] = useState(false);
  const first = { key: 'own', title: isLoaded ? 'Other' : 'Own', component: isLoaded ? Saved : Own };
  return (
    <View style={{ flex: 1 }}>
      <Text onPress={() => setLoaded(true)}>Load</Text>
      <TopTabBar tabs={isLoaded ? [first, ...tabs.slice(1)] : [first]} index={0} setIndex={setIndex} />
    </View>
  );
}

test('the bar keeps its first tabs, and draws their present pages', async () => {
  const setIndex = vi.fn();
  renderView(<Favorites setIndex={setIndex} />);
  await expect.element(page.getByText('My cooks')).toBeVisible();
  await page.getByText('Load').click();
  await expect.element(page.getByText('Saved cooks')).toBeVisible();
  expect(
    page
      .getByRole('tab')
      .elements()
      .map((view) => view.textContent),
  ).toEqual(['Own']);
  await tab('Own').click();
  expect(setIndex).not.toHaveBeenCalled();
});

test('a finger that pulls a list down refreshes it', async () => {
  const onRefresh = vi.fn();
  const list = (refreshing: boolean) => (
    <ScrollView refreshControl={<RefreshControlLoader refreshing={refreshing} onRefresh={onRefresh} />}>
      <Text>Recipes</Text>
    </ScrollView>
  );
  renderView(list(false));
  await expect.element(page.getByText('Recipes')).toBeVisible();
  const target = page.getByText('Recipes').element();
  const touch = (type: string, clientY: number) => {
    const finger = new Touch({ identifier: 1, target, clientY, pageY: clientY, clientX: 50, pageX: 50 });
    const touches = type === 'touchend' ? [] : [finger];
    target.dispatchEvent(
      new TouchEvent(type, { touches, changedTouches: [finger], bubbles: true, cancelable: true }),
    );
  };
  // Quicker than the page can draw.
  const pull = (distance: number) => {
    touch('touchstart', 100);
    touch('touchmove', 100 + distance);
    touch('touchend', 100 + distance);
  };
  pull(30);
  expect(onRefresh).not.toHaveBeenCalled();
  pull(120);
  expect(onRefresh).toHaveBeenCalledOnce();

  renderView(list(true));
  await expect.element(page.getByRole('status')).toHaveTextContent('Loading');
});

interface Scrolled {
  isMoving: boolean;
  /** The place of the lowest row in sight. */
  lowest?: number;
}

function RowsAhead({ isMoving, lowest = 0 }: Scrolled) {
  const rows = useRowsAhead({ first: 4, count: 20, isMoving, getLowest: () => lowest });
  return <Text>{`${rows} rows ${isMoving ? 'while it moves' : 'at rest'}, seen to ${lowest}`}</Text>;
}

test('a list draws some rows ahead while it stands still, and while it moves only for who has come to its end', async () => {
  renderView(
    <View>
      <RowsAhead isMoving={false} />
      <RowsAhead isMoving={true} />
      <RowsAhead isMoving={true} lowest={3} />
    </View>,
  );
  await expect.element(page.getByText('9 rows at rest, seen to 0')).toBeVisible();
  await expect.element(page.getByText('6 rows while it moves, seen to 3')).toBeVisible();
  await expect.element(page.getByText('4 rows while it moves, seen to 0')).toBeVisible();
});

test('a row shows its actions to a finger and to the keyboard, which finds them after the row', async () => {
  const [open, remove] = [vi.fn(), vi.fn()];
  renderView(
    <SwipeActionRow
      rightActions={[{ icon: 'delete', color: 'danger', label: 'Delete: Soup', onPress: remove }]}
    >
      <Pressable role="button" onPress={open} style={{ height: 64 }}>
        <Text>Soup</Text>
      </Pressable>
    </SwipeActionRow>,
  );
  const row = page.getByRole('button', { name: 'Soup', exact: true });
  const action = page.getByRole('button', { name: 'Delete: Soup' });
  const getPlace = () => row.element().getBoundingClientRect().left;
  // Else no finger could scroll a list of such rows in a browser.
  const gestureView = () => row.element().closest<HTMLElement>('[style*="touch-action"]');
  await expect.poll(() => gestureView()?.style.touchAction).toBe('pan-y');
  await row.click();
  expect(open).toHaveBeenCalledTimes(1);

  const finger = await putFinger(row.element());
  await finger.moveTo(-20);
  await finger.moveTo(-60);
  await finger.lift();
  await expect.poll(getPlace).toBe(-64);
  expect(open).toHaveBeenCalledTimes(1);
  // The first press on an open row only closes it.
  await page.getByText('Soup', { exact: true }).click({ force: true });
  await expect.poll(getPlace).toBe(0);
  expect(open).toHaveBeenCalledTimes(1);

  (row.element() as HTMLElement).focus();
  await userEvent.tab();
  await expect.element(action).toHaveFocus();
  await expect.poll(getPlace).toBe(-64);
  await userEvent.keyboard('{Enter}');
  expect(remove).toHaveBeenCalledTimes(1);
  await userEvent.tab({ shift: true });
  await expect.element(row).toHaveFocus();
  await expect.poll(getPlace).toBe(0);
});

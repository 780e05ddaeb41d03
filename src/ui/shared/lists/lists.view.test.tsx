import { useState } from 'react';
import { flushSync } from 'react-dom';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wait } from '@/base/wait';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { setTextSize } from '@/testing/textSize';
import { RefreshControlLoader } from './RefreshControlLoader';
import { SwipeActionRow } from './SwipeActionRow';
import { TopTabBar, type TopTabBarProps } from './TopTabBar';
import { useMountedRowCount } from './useMountedRowCount';

const onRender = vi.fn();
const Own = () => <Text>My cooks</Text>;
const Joined = () => {
  onRender();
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
  'tabs turn the pages, and a page is rendered when it is first shown (inside a scrolling page: %s)',
  async (isScrollViewChild) => {
    onRender.mockClear();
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
    expect(onRender).not.toHaveBeenCalled();

    (tab('Joined').element() as HTMLElement).focus();
    await userEvent.keyboard(' ');
    await expect.element(page.getByText('Cooks I joined')).toBeInViewport();
    await expectSelected('Joined');
  },
);

test('enlarged tabs are stacked', async () => {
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

test('a swipe selects the tab of the new page', async () => {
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

test('the parent can choose the initial tab', async () => {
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

/** A page that another screen can cover. Browsers don't display covered screens. */
function History() {
  const [isCovered, setState] = useState(false);
  setCovered = setState;
  return (
    <View collapsable={false} style={{ flex: 1, display: isCovered ? 'none' : 'flex' }}>
      <TopTabBar tabs={tabs} />
    </View>
  );
}

test('the current tab stays selected while another screen covers the page', async () => {
  renderView(<History />);
  await tab('Joined').click();
  const content = page.getByText('Cooks I joined');
  await expect.element(content).toBeInViewport();
  const pages = findPages();
  await expect.poll(() => pages?.scrollLeft).toBe(pages?.clientWidth);
  flushSync(() => setCovered(true));
  // Simulate a browser that first reports that the pages are back at the start, and only then that they have no size.
  pages?.dispatchEvent(new Event('scroll'));
  await expect.element(content).not.toBeVisible();
  // Layout and scrolling take a moment.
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

test('the bar keeps the keys and titles of its first tabs, but renders their latest pages', async () => {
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

test('pulling a list down refreshes it', async () => {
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
  // Pulls the list down so quickly that the page can't render in between.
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
  /** Index of the lowest visible row. */
  lowest?: number;
}

function RowsAhead({ isMoving, lowest = 0 }: Scrolled) {
  const rows = useMountedRowCount({ first: 4, count: 20, isMoving, getLowest: () => lowest });
  return <Text>{`${rows} rows ${isMoving ? 'while it moves' : 'at rest'}, seen to ${lowest}`}</Text>;
}

test('a list renders more rows while it is at rest, and while scrolling only when its end is near', async () => {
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

test('a swipe or the keyboard reveals a row’s actions, which come after the row', async () => {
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
  // Vertical movements must stay with the browser. Otherwise users couldn't scroll a list of these rows by touch.
  const gestureView = () => row.element().closest<HTMLElement>('[style*="touch-action"]');
  await expect.poll(() => gestureView()?.style.touchAction).toBe('pan-y');
  await row.click();
  expect(open).toHaveBeenCalledTimes(1);

  const finger = await startMouseDrag(row.element());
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

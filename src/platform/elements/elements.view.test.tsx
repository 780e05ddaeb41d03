import { type ComponentRef, useLayoutEffect, useRef, useState } from 'react';
import { Pressable, Text, View, type ViewProps } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { nextFrame, waitUntil } from '@/testing/waitUntil';

function Card({ onLayout }: Pick<ViewProps, 'onLayout'>) {
  const [isFollowed, setFollowed] = useState(false);
  return (
    <View testID="card" style={{ width: 120 }} onLayout={isFollowed ? onLayout : undefined}>
      <Text onPress={() => setFollowed(true)}>measure</Text>
    </View>
  );
}

test('a view that gets `onLayout` later reports its size, and keeps its element', async () => {
  const onLayout = vi.fn();
  renderView(<Card onLayout={onLayout} />);
  const before = await page.getByTestId('card').findElement();
  await page.getByText('measure').click();
  await expect.poll(() => onLayout.mock.lastCall?.[0].nativeEvent.layout.width).toBe(120);
  expect(page.getByTestId('card').element()).toBe(before);
});

function Measured({ onLayout }: { onLayout: () => void }) {
  const [layout, setLayout] = useState({});
  return (
    <View
      // This ref function is a new one on every render.
      ref={() => undefined}
      onLayout={({ nativeEvent }) => {
        onLayout();
        setLayout(nativeEvent.layout);
      }}
    >
      <Text>{Object.keys(layout).length ? 'measured' : 'new'}</Text>
    </View>
  );
}

test('a view reports its size once, even if its owner then renders again', async () => {
  const onLayout = vi.fn();
  renderView(<Measured onLayout={onLayout} />);
  await expect.element(page.getByText('measured')).toBeVisible();
  for (let frame = 0; frame < 3; frame += 1) await nextFrame();
  expect(onLayout).toHaveBeenCalledOnce();
});

test('a hidden view keeps its size, and reports a new size when it is visible again', async () => {
  const onLayout = vi.fn();
  renderView(
    <View testID="page" style={{ width: 120 }}>
      <View style={{ height: 30 }} onLayout={onLayout} />
    </View>,
  );
  const listWidths = () => onLayout.mock.calls.map(([{ nativeEvent }]) => nativeEvent.layout.width);
  await expect.poll(listWidths).toEqual([120]);
  const { style } = page.getByTestId('page').element() as HTMLElement;
  style.display = 'none';
  for (let frame = 0; frame < 3; frame += 1) await nextFrame();
  Object.assign(style, { display: 'flex', width: '90px' });
  await expect.poll(listWidths).toEqual([120, 90]);
});

test('code with a reference to a view can measure it', async () => {
  let view: ComponentRef<typeof View> | null = null;
  renderView(
    <View
      style={{ width: 80, height: 30 }}
      ref={(element) => {
        view = element;
      }}
    />,
  );
  const record = vi.fn();
  await expect.poll(() => view).toBeTruthy();
  (view as unknown as ComponentRef<typeof View>).measure(record);
  await expect.poll(() => record.mock.lastCall?.slice(2, 4)).toEqual([80, 30]);
});

test('a view receives all moves of a touch that it claims', async () => {
  const onResponderGrant = vi.fn();
  renderView(
    <View onStartShouldSetResponder={() => true} onResponderGrant={onResponderGrant}>
      <Text>drag</Text>
    </View>,
  );
  await page.getByText('drag').click();
  expect(onResponderGrant).toHaveBeenCalledOnce();
});

test('a press on a text within another text only reaches the inner one', async () => {
  const [onOuter, onInner] = [vi.fn(), vi.fn()];
  renderView(
    <Text onPress={onOuter}>
      by <Text onPress={onInner}>Ann</Text>
    </Text>,
  );
  await page.getByText('Ann', { exact: true }).click();
  expect([onOuter.mock.calls.length, onInner.mock.calls.length]).toEqual([0, 1]);
  expect(page.getByText('Ann', { exact: true }).element().tagName).toBe('SPAN');
});

test('the first touch of a button is shown, can be held, and presses the button once', async () => {
  const record = vi.fn();
  renderView(
    <Pressable
      testID="button"
      delayLongPress={100}
      onPressIn={() => record('in')}
      onPress={() => record('press')}
      onLongPress={() => record('held')}
      onPressOut={() => record('out')}
    >
      {({ pressed }) => <Text>{pressed ? 'held down' : 'at rest'}</Text>}
    </Pressable>,
  );
  const button = page.getByTestId('button');
  const listEvents = () => record.mock.calls.flat();
  await button.click();
  expect(listEvents()).toEqual(['in', 'out', 'press']);
  const finger = await startMouseDrag(button.element());
  await waitUntil(() => listEvents().includes('held'));
  await finger.lift();
  expect(listEvents().slice(3)).toEqual(['in', 'held', 'out']);
  await expect.element(page.getByText('at rest')).toBeVisible();
});

function Counter({ record }: { record: (count: number) => void }) {
  const [count, setCount] = useState(0);
  return (
    <Pressable
      role="button"
      disabled={count === 2}
      onPress={() => {
        record(count);
        setCount(count + 1);
      }}
    >
      <Text>{`pressed ${count} times`}</Text>
    </Pressable>
  );
}

test('an untouched button works by screen reader and keyboard, with its latest action', async () => {
  const record = vi.fn();
  renderView(<Counter record={record} />);
  const button = (await page.getByRole('button').findElement()) as HTMLElement;
  button.click();
  await expect.element(page.getByText('pressed 1 times')).toBeVisible();
  button.focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('pressed 2 times')).toBeVisible();
  button.click();
  expect(record.mock.calls.flat()).toEqual([0, 1]);
});

function PressedAtOnce({ onPress }: { onPress: () => void }) {
  const button = useRef<ComponentRef<typeof Pressable>>(null);
  useLayoutEffect(() => (button.current as unknown as HTMLElement).click(), []);
  return <Pressable ref={button} onPress={onPress} />;
}

test('a button handles a press right after it was rendered', async () => {
  const onPress = vi.fn();
  renderView(<PressedAtOnce onPress={onPress} />);
  await expect.poll(() => onPress.mock.calls.length).toBe(1);
});

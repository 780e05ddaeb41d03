import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { putFinger } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { MultiSensorTemperatureGraph } from './MultiSensorTemperatureGraph';

/** A minute of a cook; the ambient sensor is silent in its middle. */
const times = Array.from({ length: 13 }, (_, index) => index * 5);
const internalTemperatures = times.map((time) => 100 + time);
const ambientTemperatures = times.map((time) => (time > 20 && time < 40 ? undefined : 200));

afterEach(() => void vi.useRealTimers());

function draw() {
  const texts: Record<string, string> = {};
  const tell = (name: string) => (text: string) => {
    texts[name] = text;
  };
  const reset = vi.fn(() => {
    for (const name of Object.keys(texts)) delete texts[name];
  });
  const display = {
    current: {
      internalTextOnChange: tell('internal'),
      ambientTextOnChange: tell('ambient'),
      resetToDefault: reset,
    },
  };
  renderView(
    <MultiSensorTemperatureGraph
      times={times}
      internalTemperatures={internalTemperatures}
      ambientTemperatures={ambientTemperatures}
      showMultiSensor={false}
      targetTemp={165}
      tempUnit={TEMP_UNIT.FAHRENHEIT}
      internalSensorKey={GraphKey.TIP1}
      temperatureDisplayRef={display}
      isFinished={false}
    />,
  );
  return { texts, reset, graph: page.getByRole('slider') };
}

test('a finger that rests moves through the cook, and a short touch does nothing', async () => {
  const { texts, reset, graph } = draw();
  await expect.element(page.getByText('160.0')).toBeVisible();
  expect(reset).toHaveBeenCalledTimes(1);

  // However long the machine takes for the touch, it is short.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const touch = await putFinger(graph.element());
  vi.advanceTimersByTime(100);
  await touch.lift();
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
  expect(texts).toEqual({});

  const finger = await putFinger(graph.element());
  // Without moving, the sample below it is read.
  await vi.waitFor(() => expect(texts).toEqual({ internal: '135.0', ambient: '---' }));
  await expect.element(page.getByText('0:35')).toBeVisible();
  await finger.moveTo(150);
  await vi.waitFor(() => expect(texts).toEqual({ internal: '160.0', ambient: '200.0' }));
  await expect.element(page.getByText('1:00')).toBeVisible();
  await finger.lift();
  await vi.waitFor(() => expect(texts).toEqual({}));
  expect(reset).toHaveBeenCalledTimes(2);
});

test('a keyboard does the same, and a screen reader hears the graph in words', async () => {
  const { texts, graph } = draw();
  await expect
    .element(graph)
    .toHaveAccessibleName(
      'Temperature graph. Internal 160.0°F, lowest 100.0°F, highest 160.0°F. Ambient 200.0°F, lowest 200.0°F, highest 200.0°F. Target 165.0°F',
    );
  await expect.element(graph).toHaveAttribute('aria-valuetext', 'now');
  graph.element().focus();
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}');
  await vi.waitFor(() => expect(texts).toEqual({ internal: '150.0', ambient: '200.0' }));
  await expect
    .element(graph)
    .toHaveAttribute('aria-valuetext', '50 seconds, Internal 150.0°F, Ambient 200.0°F');
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(texts).toEqual({}));
  await userEvent.keyboard('{Home}');
  await vi.waitFor(() => expect(texts.internal).toBe('100.0'));
  await userEvent.keyboard('{End}');
  await vi.waitFor(() => expect(texts).toEqual({}));
});

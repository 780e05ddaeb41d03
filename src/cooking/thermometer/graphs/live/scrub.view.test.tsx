/*
 * Renders the whole graph in a browser and moves through a cook by mouse and by keyboard. The
 * graph reports the chosen sample through the callbacks of the display ref, which write into
 * `texts`, and its reset callback empties that record again. An empty `texts` therefore means that
 * the graph shows the present, and a filled one tells which sample is selected.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { MultiSensorTemperatureGraph } from './MultiSensorTemperatureGraph';

/** A minute of a cook. The ambient sensor reports nothing in the middle. */
const times = Array.from({ length: 13 }, (_, index) => index * 5);
/**
 * Rises by one degree per second, so a text identifies its sample: 135.0 belongs to 35 s.
 */
const internalTemperatures = times.map((time) => 100 + time);
const ambientTemperatures = times.map((time) => (time > 20 && time < 40 ? undefined : 200));

// Restores real timers even if a test fails while they are faked.
afterEach(() => void vi.useRealTimers());

function renderGraph() {
  const texts: Record<string, string> = {};
  const recordText = (name: string) => (text: string) => {
    texts[name] = text;
  };
  // Keeps the same object and deletes its entries, because the tests hold a reference to it.
  const reset = vi.fn(() => {
    for (const name of Object.keys(texts)) delete texts[name];
  });
  const display = {
    current: {
      internalTextOnChange: recordText('internal'),
      ambientTextOnChange: recordText('ambient'),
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

test('holding a finger on the graph moves through the cook, and a short touch does nothing', async () => {
  const { texts, reset, graph } = renderGraph();
  await expect.element(page.getByText('160.0')).toBeVisible();
  // This call comes from mounting. The one after the drag makes two, so the short touch must not
  // add another.
  expect(reset).toHaveBeenCalledTimes(1);

  // Fake timers keep the touch short, however slow the machine is.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const touch = await startMouseDrag(graph.element());
  vi.advanceTimersByTime(100);
  await touch.lift();
  // If lifting left a hold timer running, it would fire now and fill `texts`.
  vi.advanceTimersByTime(1000);
  // The next touch has to last in real time to count as a hold.
  vi.useRealTimers();
  expect(texts).toEqual({});

  const drag = await startMouseDrag(graph.element());
  // The sample below the finger is shown even before the finger moves.
  await vi.waitFor(() => expect(texts).toEqual({ internal: '135.0', ambient: '---' }));
  await expect.element(page.getByText('0:35')).toBeVisible();
  await drag.moveTo(150);
  await vi.waitFor(() => expect(texts).toEqual({ internal: '160.0', ambient: '200.0' }));
  await expect.element(page.getByText('1:00')).toBeVisible();
  await drag.lift();
  await vi.waitFor(() => expect(texts).toEqual({}));
  expect(reset).toHaveBeenCalledTimes(2);
});

test('the keyboard also moves through the cook, and a screen reader reads the values', async () => {
  const { texts, graph } = renderGraph();
  await expect
    .element(graph)
    .toHaveAccessibleName(
      'Temperature graph. Internal 160.0°F, lowest 100.0°F, highest 160.0°F. Ambient 200.0°F, lowest 200.0°F, highest 200.0°F. Target 165.0°F',
    );
  await expect.element(graph).toHaveAttribute('aria-valuetext', 'now');
  graph.element().focus();
  // The steps start from the last sample at 60 s, so two of them lead to 50 s.
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}');
  await vi.waitFor(() => expect(texts).toEqual({ internal: '150.0', ambient: '200.0' }));
  await expect
    .element(graph)
    .toHaveAttribute('aria-valuetext', '50 seconds, Internal 150.0°F, Ambient 200.0°F');
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(texts).toEqual({}));
  await userEvent.keyboard('{Home}');
  await vi.waitFor(() => expect(texts.internal).toBe('100.0'));
  // End returns to the present instead of selecting the last sample, so the texts are cleared.
  await userEvent.keyboard('{End}');
  await vi.waitFor(() => expect(texts).toEqual({}));
});

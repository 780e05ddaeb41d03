/*
 * Turns the picker wheels with the keyboard in a browser, then compares the values they show with
 * the values they report. The time tests render the picker inside a small parent that doesn't
 * store reported times, so the wheels must keep a chosen time themselves. Most checks poll,
 * because the wheels don't reach their new value at once.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { MinutesTimePicker, type MinutesTimePickerProps } from './MinutesTimePicker';
import { TemperatureWheelPicker } from './TemperatureWheelPicker';

const wheel = (name: string) => page.getByRole('slider', { name }).element() as HTMLElement;
const read = () => ['hours', 'minutes'].map((name) => wheel(name).getAttribute('aria-valuetext'));

const onValueChange = vi.fn();
/**
 * Gives the tests access to the parent's state setter, so that they can change the selected time
 * from outside. Each render of `Owner` replaces the placeholder.
 */
const owner = { setTime: (_minutes: number): void => undefined };

function Owner({ selectedTimeInMinutes = 0, ...rest }: Partial<MinutesTimePickerProps>) {
  const [time, setTime] = useState(selectedTimeInMinutes);
  owner.setTime = setTime;
  return <MinutesTimePicker {...rest} selectedTimeInMinutes={time} onValueChange={onValueChange} />;
}

test.each([
  ['a maximum in whole hours is lowered by a minute', { maximumInMinutes: 360 }, 359, ['5', '59']],
  [
    'a maximum in whole hours is lowered by a step',
    { maximumInMinutes: 120, increment: 5 },
    115,
    ['1', '55'],
  ],
  ['a maximum within an hour', { maximumInMinutes: 90 }, 90, ['1', '30']],
])('the wheels can’t exceed the longest time: %s', async (_, bounds, highest, shown) => {
  // The time tests share this mock, so calls from the previous one must be removed.
  onValueChange.mockClear();
  renderView(<Owner {...bounds} selectedTimeInMinutes={50} />);
  await expect.poll(read).toEqual(['0', '50']);
  wheel('hours').focus();
  await userEvent.keyboard('{End}');
  await expect.poll(() => read()[0]).toBe(shown[0]);
  wheel('minutes').focus();
  // In the 90-minute case, "End" asks for 1 h 59 min and is limited to 1 h 30 min. The second turn
  // gives the same time again, and the wheel must still return to 30.
  for (let turn = 0; turn < 2; turn += 1) {
    await userEvent.keyboard('{End}');
    // Repeat this while the wheels already show the longest time.
    await expect.poll(read).toEqual(shown);
  }
  expect(onValueChange).toHaveBeenLastCalledWith(highest);
});

// The picker alone would stop at 1410 here: 1439, lowered to a step of 30. The initial 1440 raises
// that limit for as long as the picker is mounted. The last key press asks for 1470, so 1440 is
// reported a second time.
test('a time above the limit is shown if it was already set, and can be selected again', async () => {
  onValueChange.mockClear();
  renderView(<Owner maximumInMinutes={1440} increment={30} selectedTimeInMinutes={1440} />);
  await expect.poll(read).toEqual(['24', '0']);
  wheel('hours').focus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.poll(read).toEqual(['23', '0']);
  await userEvent.keyboard('{ArrowUp}');
  await expect.poll(read).toEqual(['24', '0']);
  wheel('minutes').focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.poll(() => onValueChange.mock.calls).toEqual([[1380], [1440], [1440]]);
  await expect.poll(read).toEqual(['24', '0']);
});

test('the shortest time is respected, and a time that the parent sets isn’t reported back', async () => {
  onValueChange.mockClear();
  renderView(<Owner minimumInMinutes={70} selectedTimeInMinutes={125} />);
  await expect.poll(read).toEqual(['2', '5']);
  await expect.element(page.getByText('minutes')).toBeVisible();
  wheel('hours').focus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.poll(read).toEqual(['1', '10']);
  // One hour less would be 65 minutes, which is raised to the minimum of 70.
  expect(onValueChange.mock.calls).toEqual([[70]]);
  // The minimum limits only what the user selects. A time from the parent is shown even below it,
  // here 61 as 1 h 1 min.
  owner.setTime(61);
  await expect.poll(read).toEqual(['1', '1']);
  await expect.element(page.getByText('hour', { exact: true })).toBeVisible();
  expect(onValueChange).toHaveBeenCalledTimes(1);
});

test('temperatures are shown in Celsius and reported in Fahrenheit, within their limits', async () => {
  const onValueChange = vi.fn();
  renderView(
    <TemperatureWheelPicker
      {...{ minTemperature: 75, maxTemperature: 145, increment: 1, tempUnit: 1, onValueChange }}
      selectedTemperature={135}
    />,
  );
  await expect.poll(() => wheel('°C').getAttribute('aria-valuetext')).toBe('57');
  wheel('°C').focus();
  await userEvent.keyboard('{ArrowUp}');
  await userEvent.keyboard('{End}');
  // 145 °F is about 62.8 °C, so the wheel ends at 63 while the exact Fahrenheit limit is reported.
  await expect.poll(() => onValueChange.mock.calls).toEqual([[136], [145]]);
  await expect.poll(() => wheel('°C').getAttribute('aria-valuetext')).toBe('63');
});

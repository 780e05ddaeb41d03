import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { TemperaturePicker } from './TemperaturePicker';
import { TimePicker, type TimePickerProps } from './TimePicker';

const wheel = (name: string) => page.getByRole('slider', { name }).element() as HTMLElement;
const textOf = (name: string) => wheel(name).getAttribute('aria-valuetext');
const turn = (name: string, rows: number) => {
  const scroller = [...wheel(name).querySelectorAll('div')].find(
    (view) => view.scrollHeight > view.clientHeight + 1,
  );
  scroller?.scrollBy({ top: rows * 40 });
};

test('the temperature wheel opens on its value and tells where it comes to rest', async () => {
  const onChange = vi.fn();
  renderView(<TemperaturePicker selectedTemp={350} tempUnit={0} onChange={onChange} />);
  await expect.poll(() => textOf('°F')).toBe('350');
  expect(onChange).not.toHaveBeenCalled();
  turn('°F', 1.3);
  await expect.poll(() => onChange.mock.calls).toEqual([[351]]);
  wheel('°F').focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.poll(() => onChange.mock.calls).toEqual([[351], [352]]);
});

const owner = { setTime: (_time: number): void => undefined, onChange: vi.fn() };

/** Gives the picker back what it tells, with a new function each time, as screens do. */
function Owner({ selectedTime = 0, ...rest }: TimePickerProps) {
  const [time, setTime] = useState(selectedTime);
  owner.setTime = setTime;
  return (
    <TimePicker
      {...rest}
      selectedTime={time}
      onChange={(next) => {
        owner.onChange(next);
        setTime(next);
      }}
    />
  );
}

test('the time picker tells its time at first and after each change, also one of its owner', async () => {
  renderView(<Owner selectedTime={125} />);
  await expect.poll(() => [textOf('hours'), textOf('minutes')]).toEqual(['2', '5']);
  expect(owner.onChange).toHaveBeenLastCalledWith(125);
  turn('hours', 1);
  await expect.poll(() => owner.onChange.mock.lastCall).toEqual([185]);
  owner.onChange.mockClear();
  owner.setTime(61);
  await expect.poll(() => [textOf('hours'), textOf('minutes')]).toEqual(['1', '1']);
  expect(owner.onChange.mock.calls).toEqual([[61]]);
});

test('less than an hour needs one wheel, without a zero', async () => {
  renderView(<TimePicker max={45} increment={5} />);
  await expect.poll(() => textOf('minutes')).toBe('5');
  expect(page.getByRole('slider').elements()).toHaveLength(1);
});

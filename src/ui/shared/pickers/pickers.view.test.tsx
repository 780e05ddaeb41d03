import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wait } from '@/base/wait';
import { enableDoublePressFilter } from '@/testing/doublePresses';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { awaitStableValue, nextFrame } from '@/testing/waitUntil';
import { Button } from '@/ui/design/controls/Button';
import { Drawer } from '@/ui/design/controls/drawer/Drawer';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { TemperaturePicker } from './TemperaturePicker';
import { TimePicker, type TimePickerProps } from './TimePicker';

const wheel = (name: string) => page.getByRole('slider', { name }).element() as HTMLElement;
const textOf = (name: string) => wheel(name).getAttribute('aria-valuetext');
/** Drags a wheel by a number of rows. */
async function turnWheel(name: string, rows: number) {
  const finger = await startMouseDrag(wheel(name));
  for (const part of [0.25, 0.5, 0.75, 1]) await finger.moveTo(0, -40 * rows * part);
  // Let the finger rest briefly before it is lifted, so that the wheel doesn't continue to turn.
  await wait(120);
  await finger.lift();
}

test('the temperature wheel opens at its value and reports where it stops', async () => {
  const onChange = vi.fn();
  renderView(<TemperaturePicker selectedTemp={350} tempUnit={0} onChange={onChange} />);
  await expect.poll(() => textOf('°F')).toBe('350');
  expect(onChange).not.toHaveBeenCalled();
  await turnWheel('°F', 1.3);
  await expect.poll(() => onChange.mock.calls).toEqual([[351]]);
  wheel('°F').focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.poll(() => onChange.mock.calls).toEqual([[351], [352]]);
  // Press the keys quickly: each press must count, even while the wheel is still turning.
  await userEvent.keyboard('{ArrowUp}{ArrowUp}{ArrowUp}{ArrowDown}');
  await expect.poll(() => textOf('°F')).toBe('354');
});

function Opener({ onChange }: { onChange: (temperature: number) => void }) {
  const [isOpen, setOpen] = useState(false);
  if (isOpen) return <TemperaturePicker selectedTemp={350} tempUnit={0} onChange={onChange} />;
  return (
    <Button variant="primary" onPress={() => setOpen(true)}>
      Open
    </Button>
  );
}

test('a wheel that appears under the finger ignores a second press for a moment', async () => {
  const advanceClock = enableDoublePressFilter();
  const onChange = vi.fn();
  renderView(<Opener onChange={onChange} />);
  const opener = page.getByRole('button');
  await expect.element(opener).toBeVisible();
  const { left, width, top } = opener.element().getBoundingClientRect();
  const position = { x: left + width / 2, y: top + 20 };
  const press = () => page.elementLocator(document.body).click({ position, force: true });
  await press();
  await expect.poll(() => textOf('°F')).toBe('350');
  await press();
  await nextFrame();
  expect(onChange).not.toHaveBeenCalled();
  advanceClock(400);
  await press();
  await expect.poll(() => onChange.mock.calls.length).toBe(1);
});

const owner = { setTime: (_time: number): void => undefined, onChange: vi.fn() };

/** A parent as most screens are. Passes the reported time back to the picker, and a new function in each render. */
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

test('the time picker reports its time at first and after each change, also after a change by its parent', async () => {
  renderView(<Owner selectedTime={125} />);
  await expect.poll(() => [textOf('hours'), textOf('minutes')]).toEqual(['2', '5']);
  expect(owner.onChange).toHaveBeenLastCalledWith(125);
  await turnWheel('hours', 1);
  await expect.poll(() => owner.onChange.mock.lastCall).toEqual([185]);
  owner.onChange.mockClear();
  owner.setTime(61);
  await expect.poll(() => [textOf('hours'), textOf('minutes')]).toEqual(['1', '1']);
  expect(owner.onChange.mock.calls).toEqual([[61]]);
});

test('in a drawer a wheel turns in both directions, and the drawer doesn’t move', async () => {
  const onClose = vi.fn();
  const { innerHeight } = window;
  renderView(
    <OverlayHost>
      <Drawer isOpen={true} onClose={onClose}>
        <TimePicker selectedTime={90} />
      </Drawer>
    </OverlayHost>,
  );
  const top = () => wheel('minutes').getBoundingClientRect().top;
  await expect.poll(() => page.getByRole('slider', { name: 'minutes' }).query()).not.toBeNull();
  const risen = await awaitStableValue(top);
  expect(risen).toBeLessThan(innerHeight - 100);
  await turnWheel('minutes', -2);
  await expect.poll(() => textOf('minutes')).toBe('28');
  await turnWheel('minutes', 2);
  await expect.poll(() => textOf('minutes')).toBe('30');
  expect([await awaitStableValue(top), onClose.mock.calls.length]).toEqual([risen, 0]);
});

test('a wheel shows a value between two steps, and a dash if there is no suitable item', async () => {
  renderView(
    <>
      <TemperaturePicker selectedTemp={177} min={100} increment={5} tempUnit={1} onChange={() => undefined} />
      <TimePicker max={45} increment={5} />
    </>,
  );
  await expect.poll(() => [textOf('°C'), textOf('minutes')]).toEqual(['177', '–']);
  expect(page.getByRole('slider').elements()).toHaveLength(2);
  wheel('minutes').focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.poll(() => textOf('minutes')).toBe('5');
});

import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wait } from '@/base/wait';
import { mindDoublePresses } from '@/testing/doublePresses';
import { putFinger } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { nextFrame, settle } from '@/testing/waitUntil';
import { Button } from '@/ui/design/controls/Button';
import { Drawer } from '@/ui/design/controls/drawer/Drawer';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { TemperaturePicker } from './TemperaturePicker';
import { TimePicker, type TimePickerProps } from './TimePicker';

const wheel = (name: string) => page.getByRole('slider', { name }).element() as HTMLElement;
const textOf = (name: string) => wheel(name).getAttribute('aria-valuetext');
/** Drags the wheel on by so many rows. */
async function turn(name: string, rows: number) {
  const finger = await putFinger(wheel(name));
  for (const part of [0.25, 0.5, 0.75, 1]) await finger.moveTo(0, -40 * rows * part);
  // A person who rests before lifting the finger doesn't give the wheel a push.
  await wait(120);
  await finger.lift();
}

test('the temperature wheel opens on its value and tells where it comes to rest', async () => {
  const onChange = vi.fn();
  renderView(<TemperaturePicker selectedTemp={350} tempUnit={0} onChange={onChange} />);
  await expect.poll(() => textOf('°F')).toBe('350');
  expect(onChange).not.toHaveBeenCalled();
  await turn('°F', 1.3);
  await expect.poll(() => onChange.mock.calls).toEqual([[351]]);
  wheel('°F').focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.poll(() => onChange.mock.calls).toEqual([[351], [352]]);
  // Each press counts, also while the wheel still turns.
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

test('a wheel that comes under the finger takes no second press for a moment', async () => {
  const goOn = mindDoublePresses();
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
  goOn(400);
  await press();
  await expect.poll(() => onChange.mock.calls.length).toBe(1);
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
  await turn('hours', 1);
  await expect.poll(() => owner.onChange.mock.lastCall).toEqual([185]);
  owner.onChange.mockClear();
  owner.setTime(61);
  await expect.poll(() => [textOf('hours'), textOf('minutes')]).toEqual(['1', '1']);
  expect(owner.onChange.mock.calls).toEqual([[61]]);
});

test('in a drawer a wheel turns both ways, and the drawer stays', async () => {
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
  const risen = await settle(top);
  expect(risen).toBeLessThan(innerHeight - 100);
  await turn('minutes', -2);
  await expect.poll(() => textOf('minutes')).toBe('28');
  await turn('minutes', 2);
  await expect.poll(() => textOf('minutes')).toBe('30');
  expect([await settle(top), onClose.mock.calls.length]).toEqual([risen, 0]);
});

test('what is set shows: a value between two steps, and nothing where none fits', async () => {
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

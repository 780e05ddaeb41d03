import { type ReactNode, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { Button } from '@/ui/design/controls/Button';
import { TemperaturePicker } from './pickers/TemperaturePicker';
import { TimePicker } from './pickers/TimePicker';
import Slider from './slider/Slider';
import { usePressAfterRender } from './usePressAfterRender';

type Draw = (value: number, choose: (value: number) => void) => ReactNode;

function Choice({ draw, onSet }: { draw: Draw; onSet: (value: number) => void }) {
  const [value, choose] = useState(1);
  const set = usePressAfterRender(() => onSet(value));
  return (
    <>
      {draw(value, choose)}
      <Button variant="primary" onPress={set}>
        Set
      </Button>
    </>
  );
}

test.each<[string, Draw]>([
  ['a wheel', (value, choose) => <TemperaturePicker selectedTemp={value} onChange={choose} />],
  ['two wheels', (value, choose) => <TimePicker max={59} selectedTime={value} onChange={choose} />],
  ['a slider', (value, choose) => <Slider snapPoints={4} selectedIndex={value} onIndexChange={choose} />],
])('a press uses the last choice of %s, even if a busy phone hasn’t rendered it yet', async (_, draw) => {
  const onSet = vi.fn();
  renderView(<Choice draw={draw} onSet={onSet} />);
  const control = page.getByRole('slider');
  await expect.element(control).toBeVisible();
  const button = page.getByRole('button', { name: 'Set' }).element() as HTMLElement;
  control.element().dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowUp', bubbles: true }));
  // Wait so briefly that only a synchronous render could have happened.
  for (let step = 0; step < 20; step += 1) await Promise.resolve();
  button.click();
  await expect.poll(() => onSet.mock.calls).toEqual([[2]]);
});

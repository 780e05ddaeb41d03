import { act } from 'react';
import { expect, test } from 'vitest';
import { drawAtOnce } from '@/testing/drawAtOnce';
import { temperatureUnitSetting } from './settings';
import { useTemperatureUnitSetting } from './useSetting';

function Unit() {
  return useTemperatureUnitSetting().data?.symbol;
}

test('a view shows the unit that is chosen elsewhere', () => {
  const { element } = drawAtOnce(<Unit />);
  for (const [unit, symbol] of [
    ['celsius', '°C'],
    ['fahrenheit', '°F'],
  ] as const) {
    act(() => temperatureUnitSetting.setSetting(unit));
    expect(element.textContent).toBe(symbol);
  }
});

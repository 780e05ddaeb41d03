/*
 * Checks that a mounted view follows a setting that is changed outside React, through the
 * subscription in `useSetting`.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { renderSync } from '@/testing/renderSync';
import { temperatureUnitSetting } from './settings';
import { useTemperatureUnitSetting } from './useSetting';

function Unit() {
  // Reads `data` anew in each rendering, as the hook returns the same object every time.
  return useTemperatureUnitSetting().data?.symbol;
}

test('a view shows a unit that was chosen elsewhere', () => {
  const { element } = renderSync(<Unit />);
  for (const [unit, symbol] of [
    ['celsius', '°C'],
    ['fahrenheit', '°F'],
  ] as const) {
    // `act` lets React finish the rendering that the listener causes before the text is read.
    // Going through both units ensures that the symbol really changes at least once, whatever the
    // phone's unit is.
    act(() => temperatureUnitSetting.setSetting(unit));
    expect(element.textContent).toBe(symbol);
  }
});

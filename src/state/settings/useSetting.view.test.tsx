import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { temperatureUnitSetting } from './settings';
import { useTemperatureUnitSetting } from './useSetting';

function Unit() {
  return useTemperatureUnitSetting().data?.symbol;
}

test('a view shows the unit that is chosen elsewhere', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const page = document.createElement('div');
  const root = createRoot(page);
  await act(async () => root.render(<Unit />));
  for (const [unit, symbol] of [
    ['celsius', '°C'],
    ['fahrenheit', '°F'],
  ] as const) {
    await act(async () => temperatureUnitSetting.setSetting(unit));
    expect(page.textContent).toBe(symbol);
  }
  await act(async () => root.unmount());
});

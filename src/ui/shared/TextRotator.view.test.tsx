import { act } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderSync } from '@/testing/renderSync';
import { ThemeProvider } from '@/ui/design/theme/ThemeProvider';
import { TextRotator } from './TextRotator';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const metrics = {
  frame: { x: 0, y: 0, width: 360, height: 640 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};
const rotator = (...texts: string[]) => (
  <SafeAreaProvider initialMetrics={metrics}>
    <ThemeProvider>
      <TextRotator texts={texts} interval={3000} />
    </ThemeProvider>
  </SafeAreaProvider>
);

test('texts are shown in turn, even if the parent renders every second', () => {
  const { element, redraw } = renderSync(rotator('Left probe', 'Battery Low'));
  const pass = (seconds: number) => {
    for (let second = 0; second < seconds; second++) {
      act(() => vi.advanceTimersByTime(1000));
      redraw(rotator('Left probe', 'Battery Low'));
    }
  };
  expect(element.textContent).toBe('Left probe');
  pass(4);
  expect(element.textContent).toBe('Battery Low');
  pass(3);
  expect(element.textContent).toBe('Left probe');
  pass(3);
  redraw(rotator('Left probe'));
  expect(element.textContent).toBe('Left probe');
  expect(vi.getTimerCount()).toBe(0);
});

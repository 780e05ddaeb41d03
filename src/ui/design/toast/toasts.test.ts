import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { toasts } from './toasts';

const shownTitle = () => toasts.getShown()?.text1;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  toasts.hide();
  vi.useRealTimers();
});

test('a toast stays for its time, and `onHide` is called once', () => {
  const onHide = vi.fn();
  toasts.show({ type: 'custom', text1: 'Fan locked', visibilityTime: 3000, onHide });
  vi.advanceTimersByTime(2999);
  expect(shownTitle()).toBe('Fan locked');
  vi.advanceTimersByTime(1);
  toasts.hide();
  expect([shownTitle(), onHide.mock.calls.length]).toEqual([undefined, 1]);
});

test('a newer toast replaces the older one and is shown for its full time', () => {
  const onHide = vi.fn(() => toasts.show({ type: 'success' }));
  toasts.show({ type: 'custom', text1: 'Added', visibilityTime: 3000, onHide });
  vi.advanceTimersByTime(2000);
  toasts.show({ type: 'custom', text1: 'Command Failed', visibilityTime: 3000 });
  expect(onHide).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(2000);
  expect(shownTitle()).toBe('Command Failed');
  vi.advanceTimersByTime(1000);
  expect(shownTitle()).toBeUndefined();
});

test('an urgent toast returns after newer ones, until the user closes it or its time is over', () => {
  const warn = () =>
    toasts.show({ type: 'custom', text1: 'Stop it', visibilityTime: 30_000, isUrgent: true });
  const showMessage = (text1: string) => toasts.show({ type: 'custom', text1 });
  warn();
  showMessage('Cook started');
  showMessage('Link copied');
  expect(shownTitle()).toBe('Link copied');
  vi.advanceTimersByTime(5000);
  expect(shownTitle()).toBe('Stop it');
  vi.advanceTimersByTime(24_999);
  expect(shownTitle()).toBe('Stop it');
  vi.advanceTimersByTime(1);
  expect(shownTitle()).toBeUndefined();

  warn();
  toasts.hide();
  showMessage('Link copied');
  vi.advanceTimersByTime(5000);
  expect(shownTitle()).toBeUndefined();
});

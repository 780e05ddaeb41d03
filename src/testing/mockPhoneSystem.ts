import { AccessibilityInfo, Platform, TextInput } from 'react-native';
import { onTestFinished, vi } from 'vitest';

/**
 * Makes views behave as on a phone until the test ends. Adds what they then call and browsers lack. Returns the mock that
 * receives the events for the phone's screen reader.
 */
export function mockPhoneSystem(OS: 'android' | 'ios') {
  const sendAccessibilityEvent = vi.fn();
  const before = Platform.OS;
  onTestFinished(() => void Object.assign(Platform, { OS: before }));
  Object.assign(AccessibilityInfo, { sendAccessibilityEvent });
  const currentlyFocusedInput = () => document.querySelector('input:focus');
  Object.assign(TextInput.State, { currentlyFocusedInput });
  Object.assign(Platform, { OS });
  return sendAccessibilityEvent;
}

/*
 * Renders both password hooks with a test store and checks the keyboard type that they pass to
 * their fields.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { useOtherNetwork } from './useOtherNetwork';
import { useUnlockWifi } from './useUnlockWifi';

// Browsers have no such keyboards, so check the property that iPhones receive.
test('iPhones leave the quotes and hyphens of a network’s password unchanged', () => {
  const app = startTestStore();
  const chosen = renderHook(app, () => useUnlockWifi({ network: { ssid: 'Kitchen', auth: 3 } }), {});
  expect(chosen.current.field.keyboardType).toBe('ascii-capable');

  const other = renderHook(app, () => useOtherNetwork({}), {});
  // `passwordField` doesn't exist until a security is chosen. The text must equal one of the
  // offered labels, or no `auth` is found.
  act(() => other.current.securityChoice.onSelect('WEP'));
  expect(other.current.passwordField?.keyboardType).toBe('ascii-capable');
});

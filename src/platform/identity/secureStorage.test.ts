import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { expect, test, vi } from 'vitest';
import { secureStorage } from './secureStorage';

vi.mock('expo-secure-store', () => ({
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY: 1,
  getItemAsync: vi.fn(async () => null),
  setItemAsync: vi.fn(async () => {}),
  deleteItemAsync: vi.fn(async () => {}),
}));

test('a session that the phone can’t store lasts until the app ends or the user signs out', async () => {
  vi.mocked(setItemAsync).mockRejectedValueOnce(new Error('No space left on device'));
  await secureStorage.setItem('user:[app]', 'session');
  expect(await secureStorage.getItem('user:[app]')).toBe('session');
  await secureStorage.removeItem('user:[app]');
  expect(deleteItemAsync).toHaveBeenCalledWith('user__app_', expect.anything());
  expect(await secureStorage.getItem('user:[app]')).toBeNull();

  await secureStorage.setItem('user:[app]', 'stored');
  vi.mocked(getItemAsync).mockResolvedValueOnce('stored');
  expect(await secureStorage.getItem('user:[app]')).toBe('stored');
  expect(getItemAsync).toHaveBeenCalledTimes(2);
});

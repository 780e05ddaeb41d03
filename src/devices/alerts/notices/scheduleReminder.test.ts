/*
 * Drives the saga through four states in turn: punctual phone, notifications off, notifications on
 * with a phone that may delay, and already asked. One store and one set of spies serve all four,
 * so each expected count includes the calls of the earlier runs.
 */
import { expect, test, vi } from 'vitest';
import { notifications } from '@/platform/notifications';
import { appActionCreators } from '@/state/app/actions';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { scheduleReminder } from './scheduleReminder';

test('if the phone may delay reminders, the user is asked once to allow punctual ones', async () => {
  const schedule = vi.spyOn(notifications, 'schedule').mockResolvedValue();
  const canUseExactAlarms = vi.spyOn(notifications, 'canUseExactAlarms').mockResolvedValue(true);
  // Has to return a promise, because the button's handler chains `catch` to the result.
  const requestExactAlarms = vi.spyOn(notifications, 'requestExactAlarms').mockResolvedValue();
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({} as never);
  const app = startTestStore({ state: { App: { notificationEnabled: true } } });
  const addReminder = () =>
    app.run(() => scheduleReminder({ title: 'Stir it', options: { delaySecond: 60 } })).toPromise();

  await addReminder();
  await vi.waitFor(() => expect(canUseExactAlarms).toHaveBeenCalledTimes(1));
  expect(show).not.toHaveBeenCalled();
  canUseExactAlarms.mockResolvedValue(false);
  // The user isn't asked while notifications are turned off, but at the first reminder after that.
  app.dispatch(appActionCreators.setAppState({ notificationEnabled: false }));
  await addReminder();
  // Still the call from the first run: the saga checks the setting before it queries the phone,
  // and stops there without marking the user as asked.
  expect(canUseExactAlarms).toHaveBeenCalledTimes(1);
  app.dispatch(appActionCreators.setAppState({ notificationEnabled: true }));
  await addReminder();
  await vi.waitFor(() => expect(show).toHaveBeenCalledTimes(1));
  await addReminder();
  expect(schedule).toHaveBeenCalledTimes(4);
  expect(show).toHaveBeenCalledTimes(1);

  const [, props] = show.mock.lastCall as unknown as [string, { buttons: { onPress?: () => void }[] }];
  // Only the first button has an `onPress`; the second just closes the drawer.
  props.buttons[0]?.onPress?.();
  expect(requestExactAlarms).toHaveBeenCalledOnce();
});

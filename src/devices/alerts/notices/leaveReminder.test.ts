/*
 * Runs the saga four times against one test store, with the phone's notification calls and the
 * modal portal replaced by spies, to pin down when the offer of punctual reminders appears. The
 * runs build on each other: the setting in the store, the call counts and the stored mark that the
 * person was asked carry over, so their order matters.
 */
import { expect, test, vi } from 'vitest';
import { notifications } from '@/platform/notifications';
import { appActionCreators } from '@/state/app/actions';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { leaveReminder } from './leaveReminder';

test('a person who leaves the first reminder with a phone that holds them back is offered to change that, once', async () => {
  const schedule = vi.spyOn(notifications, 'schedule').mockResolvedValue();
  const arePunctual = vi.spyOn(notifications, 'arePunctual').mockResolvedValue(true);
  const ask = vi.spyOn(notifications, 'askForPunctuality').mockResolvedValue();
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({} as never);
  const app = startTestStore({ state: { App: { notificationEnabled: true } } });
  const leave = () =>
    app.run(() => leaveReminder({ title: 'Stir it', options: { delaySecond: 60 } })).toPromise();

  await leave();
  // The offer runs in a spawned saga that `leave()` doesn't wait for, so its effects have to be
  // polled.
  await vi.waitFor(() => expect(arePunctual).toHaveBeenCalledTimes(1));
  expect(show).not.toHaveBeenCalled();
  arePunctual.mockResolvedValue(false);
  // A person who lets the app tell nothing at all is offered it with the first reminder that shows.
  app.dispatch(appActionCreators.setAppState({ notificationEnabled: false }));
  await leave();
  expect(arePunctual).toHaveBeenCalledTimes(1);
  app.dispatch(appActionCreators.setAppState({ notificationEnabled: true }));
  await leave();
  await vi.waitFor(() => expect(show).toHaveBeenCalledTimes(1));
  await leave();
  // Neither the disabled setting nor an earlier offer keeps a reminder from being scheduled.
  expect(schedule).toHaveBeenCalledTimes(4);
  expect(show).toHaveBeenCalledTimes(1);

  const [, props] = show.mock.lastCall as unknown as [string, { buttons: { onPress?: () => void }[] }];
  props.buttons[0]?.onPress?.();
  expect(ask).toHaveBeenCalledOnce();
});

import { call, select, spawn } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { i18n } from '@/i18n/i18n';
import { notifications } from '@/platform/notifications';
import { Notification } from '@/platform/notifications/localChannel';
import { getStorageBoolean, setStorageItem } from '@/state/access/storage';
import { notificationEnabledSelector } from '@/state/app/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Storage key. Set as soon as the user has been asked to allow punctual reminders. */
const WAS_OFFERED = 'dontShow.punctualReminders';

/** Asks the user once to allow punctual reminders. Without that, Android 14 and later may delay them. */
function* offerPunctuality() {
  try {
    if (getStorageBoolean(WAS_OFFERED) || !(yield* select(notificationEnabledSelector))) return;
    if (yield* call(notifications.canUseExactAlarms)) return;
    setStorageItem(WAS_OFFERED, true);
    const t = i18n.bind('portal', 'punctualReminders');
    const requestPunctuality = () =>
      notifications
        .requestExactAlarms()
        .catch((error) => workerLog.error('requestExactAlarms error:', error));
    modalPortal.show(
      'InfoDrawer',
      {
        title: t('title'),
        bodyText: t('body'),
        buttons: [
          { children: t('button1'), variant: 'primary', closeOnPress: true, onPress: requestPunctuality },
          { children: t('button2'), variant: 'transparent', closeOnPress: true },
        ],
      },
      { kind: 'mustRead' },
    );
  } catch (error) {
    workerLog.error('offerPunctuality error:', error);
  }
}

type Shown = Parameters<typeof Notification.show>[0];

/** Schedules a reminder. The phone shows it even if the app is closed by then. */
export function* scheduleReminder({ options, ...texts }: Shown) {
  yield* call(Notification.show, { ...texts, options: { ...options, scheduleNotification: true } });
  yield* spawn(offerPunctuality);
}

import { call, select, spawn } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { i18n } from '@/i18n/i18n';
import { notifications } from '@/platform/notifications';
import { Notification } from '@/platform/notifications/localChannel';
import { getStorageBoolean, setStorageItem } from '@/state/access/storage';
import { notificationEnabledSelector } from '@/state/app/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Set once the person was asked. */
const WAS_OFFERED = 'dontShow.punctualReminders';

/** People who cook with Android 14 or later hear of late reminders before the first one is late. */
function* offerPunctuality() {
  try {
    if (getStorageBoolean(WAS_OFFERED) || !(yield* select(notificationEnabledSelector))) return;
    if (yield* call(notifications.arePunctual)) return;
    setStorageItem(WAS_OFFERED, true);
    const t = i18n.bind('portal', 'punctualReminders');
    const ask = () =>
      notifications.askForPunctuality().catch((error) => workerLog.error('askForPunctuality error:', error));
    modalPortal.show(
      'InfoDrawer',
      {
        title: t('title'),
        bodyText: t('body'),
        buttons: [
          { children: t('button1'), variant: 'primary', closeOnPress: true, onPress: ask },
          { children: t('button2'), variant: 'transparent', closeOnPress: true },
        ],
      },
      { kind: 'unasked' },
    );
  } catch (error) {
    workerLog.error('offerPunctuality error:', error);
  }
}

type Shown = Parameters<typeof Notification.show>[0];

/** Leaves a reminder with the phone, which shows it also when the app is closed by then. */
export function* leaveReminder({ options, ...texts }: Shown) {
  yield* call(Notification.show, { ...texts, options: { ...options, scheduleNotification: true } });
  yield* spawn(offerPunctuality);
}

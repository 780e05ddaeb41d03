import { type SagaGenerator, select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { addMissingAlerts } from '@/devices/cooks/addMissingAlerts';
import type { Fields } from '@/devices/protocol/types';
import { i18n } from '@/i18n/i18n';
import { modelNumberSelector, notificationCategoriesSelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * Returns a cook with all the alerts that it needs. Call this before every command that starts a cook. If the cook
 * would never end, informs the user and throws.
 */
export function* ensureCookAlerts(deviceId: string, cook: Fields): SagaGenerator<Fields> {
  const calling = addMissingAlerts(cook, {
    modelNumber: yield* select(modelNumberSelector, { deviceId }),
    notificationCategories: yield* select(notificationCategoriesSelector),
  });
  if (calling) return calling;
  const t = i18n.bind('portal', 'endlessCook');
  modalPortal.show('InfoDrawer', {
    title: t('title'),
    bodyText: t('description'),
    buttons: [{ children: t('gotIt'), variant: 'primary', closeOnPress: true }],
  });
  throw Errors.RequestCanceled();
}

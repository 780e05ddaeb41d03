import { type SagaGenerator, select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { makeCallingCook } from '@/devices/cooks/callingCook';
import type { Fields } from '@/devices/protocol/types';
import { i18n } from '@/i18n/i18n';
import { modelNumberSelector, notificationCategoriesSelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * Gives a cook as its appliance is to get it: every way to begin one passes here. Throws where it would never call anybody, and tells the
 * person.
 */
export function* demandCall(deviceId: string, cook: Fields): SagaGenerator<Fields> {
  const calling = makeCallingCook(cook, {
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

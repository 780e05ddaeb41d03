/*
 * Returns a function that logs a click with the screen shown at that moment. The model number is
 * empty without a share.
 */
import { logClick } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { screenLocationSelector } from '@/state/screen/selectors';
import type { Share } from './shareRecord';

export function useLogSharingClick(share: Share | undefined) {
  return (component_name: string) =>
    logClick(screenLocationSelector(getStore().getState()), {
      feature_code: 'device_sharing',
      component_name,
      model_number: share?.device?.model_number ?? '',
    });
}

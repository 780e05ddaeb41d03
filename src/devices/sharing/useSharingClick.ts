import { logClick } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { screenLocationSelector } from '@/state/screen/selectors';
import type { Share } from './shareRecord';

/** Tells analytics of a press in a drawer about a share. */
export function useSharingClick(share: Share | undefined) {
  const screenName = useAppSelector(screenLocationSelector);
  return (component_name: string) =>
    logClick(screenName, {
      feature_code: 'device_sharing',
      component_name,
      model_number: share?.device?.model_number ?? '',
    });
}

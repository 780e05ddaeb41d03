/*
 * Connects the store to the functions that build the steps and texts. The device id leads to a
 * session id and that to a process, whose position names the alert categories that two further
 * selectors look up.
 */
import { useMemo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { notificationCategoryByTextEnumSelector } from '@/state/device/selectors';
import { processSessionIdSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { readCookPosition } from './cookPosition';
import { getCookSteps, getCookStepTexts } from './cookSteps';

/** Returns the steps of the cook in an oven, and texts for the current and the next step. */
export function useCookSteps({ deviceId }: { deviceId: string | undefined }) {
  const { t } = useTranslation('components', { keyPrefix: 'cookSteps' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const process = useAppSelector((state) =>
    uniqueProcessSelector(state, { processId: processSessionIdSelector(state, { deviceId }) }),
  );
  // Keeps the position's identity until the process changes. A new object on each render would
  // defeat the memo below.
  const cook = useMemo(() => readCookPosition(process), [process]);
  const lastCategory = useAppSelector((state) =>
    notificationCategoryByTextEnumSelector(state, { notificationCategoryText: cook.lastCategory }),
  );
  const nextCategory = useAppSelector((state) =>
    notificationCategoryByTextEnumSelector(state, { notificationCategoryText: cook.nextCategory }),
  );
  return useMemo(() => {
    // The timestamp is in milliseconds, and without one the age is 0. The age is measured when the
    // memo runs, so a changed dependency renews it, not passing time.
    const ageSec = process?.timestamp ? Math.round((Date.now() - process.timestamp) / 1000) : 0;
    return {
      cookSteps: getCookSteps({ cook, ageSec, t, tempUnit }),
      ...getCookStepTexts({ cook, lastCategory, nextCategory, t, tempUnit }),
    };
  }, [process?.timestamp, cook, lastCategory, nextCategory, t, tempUnit]);
}

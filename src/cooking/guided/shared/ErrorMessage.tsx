import { useState } from 'react';
import { fateAlerts } from '@/devices/cooks/tracking/tellFate';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceNameSelector } from '@/state/device/selectors';
import {
  currentDeviceIdSelector,
  foregroundRecipeIdSelector,
  lostBySelector,
  lostStepSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import { CookFate } from '@/state/process/fate';
import { AlertText } from '@/ui/design/controls/AlertText';
import { usePageRequest } from '../drawers/usePageRequest';
import { useStepSelector } from './useForegroundStep';

/** What went wrong with the step. It goes when the recipe goes on. */
export function ErrorMessage() {
  const progressIndex = useAppSelector((state) =>
    progressIndexSelector(state, { recipeId: foregroundRecipeIdSelector(state) }),
  );
  const [message, setMessage] = useState({ text: '', progressIndex });
  usePageRequest('guidedCookingPageErrorMessageUpdateRequest', (text) => setMessage({ text, progressIndex }));
  const { t } = useTranslation('common', { keyPrefix: 'legacyGlobalError' });
  const deviceId = useStepSelector(currentDeviceIdSelector);
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const isLost = useStepSelector(lostStepSelector) !== undefined;
  const { recipe: alert } = fateAlerts[useStepSelector(lostBySelector) ?? CookFate.Lost];
  const failure = message.progressIndex === progressIndex ? message.text : '';
  // Once somebody else has the probe, the recipe has no appliance until it gets another one.
  const text = isLost && deviceId && alert ? t(`${alert}.message`, { deviceName }) : failure;
  return (
    <AlertText variant="caption" color="danger" textAlign="center">
      {text}
    </AlertText>
  );
}

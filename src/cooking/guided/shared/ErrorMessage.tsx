/*
 * Chooses between two explanations for the foreground recipe: the outcome of an interrupted cook,
 * or the last failure text requested for the page. The failure is held in local state with the
 * progress index at which it came, while the interruption is read from the store on each render,
 * so it needs no clearing here.
 */
import { useState } from 'react';
import { outcomeAlerts } from '@/devices/cooks/tracking/showCookOutcome';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceNameSelector } from '@/state/device/selectors';
import {
  currentDeviceIdSelector,
  foregroundRecipeIdSelector,
  interruptedStepSelector,
  interruptionOutcomeSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import { CookOutcome } from '@/state/process/cookOutcome';
import { AlertText } from '@/ui/design/controls/AlertText';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { usePageRequest } from '../drawers/usePageRequest';
import { useStepSelector } from './useForegroundStep';

/** Says what went wrong with the step, until the recipe advances. */
export function ErrorMessage() {
  const { spacing } = useTheme();
  const progressIndex = useAppSelector((state) =>
    progressIndexSelector(state, { recipeId: foregroundRecipeIdSelector(state) }),
  );
  const [message, setMessage] = useState({ text: '', progressIndex });
  // Stores the index along with the text, since the text alone couldn't tell which step it belongs
  // to.
  usePageRequest('guidedCookingPageErrorMessageUpdateRequest', (text) => setMessage({ text, progressIndex }));
  const { t } = useTranslation('common', { keyPrefix: 'legacyGlobalError' });
  const deviceId = useStepSelector(currentDeviceIdSelector);
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const isInterrupted = useStepSelector(interruptedStepSelector) !== undefined;
  // An interruption without an outcome counts as lost. An outcome without a recipe alert falls
  // back to the failure text.
  const { recipe: alert } = outcomeAlerts[useStepSelector(interruptionOutcomeSelector) ?? CookOutcome.Lost];
  // A failure from index 2 is blank at index 3.
  const failure = message.progressIndex === progressIndex ? message.text : '';
  // Explain a lost cook, or else the last failure. If another cook has taken the probe, the recipe has no appliance
  // that the explanation could name.
  const text = isInterrupted && deviceId && alert ? t(`${alert}.message`, { deviceName }) : failure;
  return (
    <AlertText
      variant="caption"
      color="danger"
      textAlign="center"
      style={{ marginTop: spacing.sm - spacing.xs }}
    >
      {text}
    </AlertText>
  );
}

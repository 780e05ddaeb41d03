import { secondsToTimeText } from '@/base/time/durations';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { cookingSessionsSelector } from '@/state/process/selectors';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { useLostTexts } from '../shared/LostAppliance';
import { isOvenLostSelector, ovenWarningSelector } from './ovenWarning';
import { useOvenStep } from './useOvenStep';

/** Says above the button what somebody has to wait for, or to do first. */
export function WarningMessage() {
  const { t } = useTranslation('components', { keyPrefix: 'guidedCookingWarningMessage' });
  const { currentStepIndex } = useGuidedCookingPage();
  const { recipeId, index, guidedId, deviceId } = useOvenStep();
  const warning = useAppSelector((state) => ovenWarningSelector(state, { recipeId }));
  const remainingTime = useAppSelector((state) =>
    secondsToTimeText(cookingSessionsSelector(state, { processId: guidedId })?.[0]?.state_remaining_time, {
      displayAtLeastOneMinute: true,
      compact: true,
      hasSpace: false,
    }),
  );
  const isLost = useAppSelector((state) => isOvenLostSelector(state, { recipeId }));
  const lostText = useLostTexts(deviceId).description;
  const ownText =
    warning && currentStepIndex === index ? t('warning', { warning, remainingTime }) : undefined;
  const text = isLost ? lostText : ownText;
  return (
    <SpokenStatus text={text}>
      {text ? (
        <Typography variant="caption" color="textDestructiveSecondary" textAlign="center">
          {text}
        </Typography>
      ) : null}
    </SpokenStatus>
  );
}

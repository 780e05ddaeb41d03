/*
 * Chooses one line of text for the oven recipe and passes it both to the screen and to the spoken
 * status. Candidates are the text for a disconnected appliance and the recipe's own warning, which
 * can include the remaining time. Without either, the status wrapper stays mounted with an
 * undefined text and shows nothing.
 */
import { secondsToTimeText } from '@/base/time/durations';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { cookingSessionsSelector } from '@/state/process/selectors';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { useDisconnectedTexts } from '../shared/DisconnectedAppliance';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { isOvenDisconnectedSelector, ovenWarningSelector } from './ovenWarning';
import { useOvenStep } from './useOvenStep';

/** Says above the button what the user has to wait for, or to do first. */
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
  const isDisconnected = useAppSelector((state) => isOvenDisconnectedSelector(state, { recipeId }));
  const disconnectedText = useDisconnectedTexts(deviceId).description;
  // The recipe's own warning belongs to its current step, so it is hidden while the user looks at
  // another page.
  const ownText =
    warning && currentStepIndex === index ? t('warning', { warning, remainingTime }) : undefined;
  // A lost connection wins over the warning, which rests on old reports by then, and it is shown
  // on whichever page is open.
  const text = isDisconnected ? disconnectedText : ownText;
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

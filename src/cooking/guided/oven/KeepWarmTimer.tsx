import { View } from 'react-native';
import { readTime } from '@/cooking/oven/cards/smoothClock';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { DisconnectedAppliance } from '../shared/DisconnectedAppliance';
import { TransparentNavBar } from '../shared/RecipeBar';
import { Timer } from '../shared/Timer';
import { useFinishRecipe } from '../shared/useFinishRecipe';
import { useShareDishPhoto } from '../shared/useShareDishPhoto';
import { useOvenStep } from './useOvenStep';

const HOUR_SEC = 3600;

/** Page of a finished recipe whose food the oven keeps warm. */
export function KeepWarmTimer() {
  const { t } = useTranslation('screens', { keyPrefix: 'keepWarmTimer' });
  const styles = useStyles();
  const { recipeId, guidedId, deviceId } = useOvenStep();
  const isConnected = useAppSelector((state) => isRecipeConnectedSelector(state, { recipeId }));
  const share = useShareDishPhoto(recipeId);
  const finish = useFinishRecipe(recipeId);
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: guidedId }));
  const [cook] = process?.cookingSessions ?? [];
  const reading = {
    remainingTime: cook?.state_remaining_time ?? 0,
    processTimestamp: process?.timestamp ?? 0,
  };
  // Whether less than an hour is left. Only then are seconds shown, which have to be updated between reports.
  const isShort = reading.remainingTime > 0 && reading.remainingTime < HOUR_SEC;
  const now = useActiveClock(isShort) ?? Date.now();
  return (
    <ViewWrapper
      navBar={
        <TransparentNavBar color="text" icon="camera" onPress={share}>
          {t('share')}
        </TransparentNavBar>
      }
      title={{ label: t('title'), color: 'textPrimary' }}
      footer={[
        { children: t('button'), size: 'large', color: 'textPrimary', actionKey: 'finish', onPress: finish },
      ]}
    >
      <View style={styles.middle}>
        {isConnected ? (
          <Timer
            total={cook?.settings?.cooking_methods?.[0]?.cooking_time ?? 0}
            current={readTime(reading, now)}
          />
        ) : (
          <DisconnectedAppliance deviceId={deviceId} />
        )}
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(() => ({ middle: { flex: 1, alignItems: 'center', justifyContent: 'center' } }));

import { View } from 'react-native';
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { hasCook } from '@/devices/cooks/commands/ovenChecks';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { Button } from '@/ui/design/controls/Button';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { getDefaultMethodValues } from '../engine/oven/ovenCookSettings';
import { useFinishRecipe } from '../shared/useFinishRecipe';
import { useOvenStep } from './useOvenStep';

const method = CookingMethod.KeepWarm;

/** Buttons at the end of a recipe: keep the food warm in the oven, or finish. */
export function KeepWarmAndFinishButtons() {
  const { t } = useTranslation('components', { keyPrefix: 'keepWarmAndFinishButtons' });
  const styles = useStyles({ isStacked: useHasLargeTexts() });
  const { recipeId, guidedId, deviceId } = useOvenStep();
  const { finishLastStep, updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const { startCook } = useSliceActions('Device');
  const starting = useTrackedCommands(deviceId);
  const finish = useFinishRecipe(recipeId);

  function keepWarm() {
    finishLastStep({ recipeId });
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.IsRecipeFinished, value: true });
    if (!deviceId) return;
    const cookingTime = cookingFunctions[method].settings.cooking_time?.max ?? 0;
    const settings = getDefaultMethodValues({ cookingMethod: method, properties: {}, cookingTime });
    const data = { type: 'GUIDED_COOKING', cooking_methods: [settings] };
    startCook({ deviceId, sessionId: guidedId, requestId: starting.follow(hasCook(guidedId)), data });
  }
  return (
    <View style={styles.row}>
      <LoadingButton
        size="large"
        variant="transparent"
        isLoading={starting.isBusy}
        disabled={starting.isBusy}
        style={styles.button}
        actionKey="keepWarm"
        onPress={keepWarm}
      >
        {t('keepWarm')}
      </LoadingButton>
      <Button size="large" variant="primary" style={styles.button} actionKey="finish" onPress={finish}>
        {t('finish')}
      </Button>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }, { isStacked }: { isStacked: boolean }) => ({
  row: { flexDirection: isStacked ? 'column' : 'row', gap: spacing.s },
  button: isStacked ? {} : { flex: 1 },
}));

import { ScrollView } from 'react-native';
import { type CookingFunction, cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ProbeTargets } from './OvenManual';
import { SetupPage } from './SetupPage';

interface Props {
  route: {
    params: { deviceId: string; probeAddress?: string; probeSettings?: ProbeTargets; analytics?: object };
  };
}

/** Everything that the oven can do, or all that it can do by the probe that is already chosen. */
export function OvenCookingFunctions({ route: { params } }: Props) {
  const { deviceId, probeAddress, probeSettings, analytics } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'cookingFunctions' });
  const { navigate } = useAppNavigation();
  const { isFeatureSupported } = useFeatureCompatibility();
  const styles = useStyles();

  function open({ cooking_method: cookingMethod }: CookingFunction) {
    const hasShades =
      cookingMethod === CookingMethod.Toast &&
      isFeatureSupported({ feature: FeatureCompatibilityNameEnum.ToastPresets, deviceId });
    const target = hasShades
      ? { screen: SCREENS.OVEN_MANUAL_TOAST, params: { deviceId } }
      : {
          screen: SCREENS.OVEN_MANUAL,
          params: { cookingMethod, deviceId, probeAddress, probeSettings, analytics },
        };
    navigate(SCREENS.SETUP_COOK_MODAL, target);
  }
  const offered = Object.values(cookingFunctions).filter(
    ({ settings }) => !probeAddress || settings.probe_settings,
  );
  return (
    <SetupPage title={t('screenTitle')}>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.functions}>
        {offered.map((entry) => (
          <ListCard
            key={entry.cooking_method}
            title={t(`common:ovenMethod.${entry.cooking_method}`)}
            icon={{ name: entry.icon }}
            rightIcon={ListCardPresets.Arrow}
            onPress={() => open(entry)}
          />
        ))}
      </ScrollView>
    </SetupPage>
  );
}

const useStyles = makeStyles(({ spacing, safeAreaInsets }) => ({
  functions: {
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
    paddingTop: spacing.s,
    paddingBottom: spacing.sm + safeAreaInsets.bottom,
  },
}));

import { ScrollView } from 'react-native';
import { type CookingFunction, cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ProbeTargets } from './OvenManual';
import { SetupPage } from './SetupPage';
import { useSetupScreen } from './useSetupScreen';

interface Props {
  route: {
    params: { deviceId: string; probeAddress?: string; probeSettings?: ProbeTargets; analytics?: object };
  };
}

/** Lists the oven's cooking functions. If a probe is already chosen, lists only those that can use a probe. */
export function OvenCookingFunctions({ route: { params } }: Props) {
  const { deviceId, probeAddress, probeSettings, analytics } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'cookingFunctions' });
  const { navigate } = useAppNavigation();
  const getSetupScreen = useSetupScreen(deviceId);
  const styles = useStyles();

  function open({ cooking_method: cookingMethod }: CookingFunction) {
    const params = { cookingMethod, deviceId, probeAddress, probeSettings, analytics };
    navigate(SCREENS.SETUP_COOK_MODAL, { screen: getSetupScreen(cookingMethod), params });
  }
  const offered = Object.values(cookingFunctions).filter(
    ({ settings }) => !probeAddress || settings.probe_settings,
  );
  return (
    <SetupPage deviceId={deviceId} title={t('screenTitle')}>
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

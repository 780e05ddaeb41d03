import { View } from 'react-native';
import type { CookAnalytics } from '@/cooking/oven/active/logCookClick';
import type { DualCookLook } from '@/cooking/oven/settings/editor/DualCookSettings';
import { ToafCookSettings } from '@/cooking/oven/settings/editor/ToafCookSettings';
import type { OvenCookMethod } from '@/cooking/oven/settings/types';
import { useQuestion } from '@/cooking/setup/useEndQuestion';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeSelector } from '@/state/device/probeSelectors';
import { distinctNameSelector } from '@/state/device/selectors';
import { processSessionIdSelector } from '@/state/process/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { StatusCard } from '@/ui/shared/cards/StatusCard';
import { useStable } from '@/ui/shared/useStable';
import { SlideUp } from './SlideUp';
import { useLiveCook } from './useLiveCook';

interface Props {
  deviceId: string;
  /** The oven waits for the user, who has to see more of that than of the settings. */
  isActiveStep: boolean;
  isDisabled: boolean;
  analytics: CookAnalytics;
  onToggle?: (isOpen: boolean) => void;
}

const singleCook = {
  hasCookMethodTitle: true,
  cardBackgroundColor: 'surfaceSecondaryCard',
  cardSpacing: 'sm',
} as const;

/** Changes the cook that runs in an oven, in a sheet at the foot of its screen. */
export function CookSettings({ deviceId, isActiveStep, isDisabled, analytics, onToggle }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'smartToafLanding' });
  const styles = useStyles();
  const { cookSettings, settings, timeLeft, runningId, hasProbe, changeCook, skipMethod, removeLastMethod } =
    useLiveCook(deviceId, analytics);
  const probeAddress = settings.probe?.probe_address;
  const probe = useAppSelector((state) => probeSelector(state, { probeAddress }));
  const { probeIcon, batteryIcon } = useProbeAssets(probeAddress);
  const askToEnd = useQuestion(useAppSelector((state) => processSessionIdSelector(state, { deviceId })));

  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));

  const [first, second] = settings.cooking_methods;
  const isSecondRunning = !!second && runningId === second.method_id;
  const nameOf = (method: OvenCookMethod) => t(`common:ovenMethod.${method.cooking_method}`);
  /** By the time of the answer the oven may have gone on to the second function. */
  const confirm = useStable((act: () => void) => {
    if (!isSecondRunning) act();
  });
  const ask = (title: string, text: string, act: () => void) =>
    askToEnd({ title, name, text, button: title, cancel: t('cancel') }, () => confirm(act));
  function askToSkip() {
    if (!first?.cooking_method || !first.method_id) return;
    const words = { cookingFunction: nameOf(first) };
    ask(t('skipTitle', words), t('skipDescription', words), () => skipMethod(first.method_id));
  }
  function askToRemove() {
    if (!second?.cooking_method || !second.method_id) return;
    const words = { cookingFunction: nameOf(second) };
    ask(t('deleteTitle', words), t('deleteDescription', words), () => removeLastMethod(second.method_id));
  }
  const setupCardProps: DualCookLook['setupCardProps'] = isSecondRunning
    ? [{ tag: t('cookSettingsCompletedTag'), disabled: true }]
    : [
        { rightCornerButton: { text: t('cookSettingsSkipButton'), onPress: askToSkip } },
        { rightCornerButton: { text: t('cookSettingsRemoveButton'), onPress: askToRemove } },
      ];
  return (
    <SlideUp
      header={t('cookSettingsTitle')}
      showHeader={!isActiveStep}
      disabled={isDisabled}
      onToggle={onToggle}
    >
      <View style={styles.settings}>
        <ToafCookSettings
          cookSettings={cookSettings}
          hasProbe={hasProbe}
          isRunning={true}
          activeCookingTime={timeLeft}
          onSettingsChange={changeCook}
          singleCookProps={singleCook}
          dualCookProps={{ hasBorder: false, setupCardProps, activeCookIndex: isSecondRunning ? 1 : 0 }}
        />
        {probe && (
          <StatusCard
            title={probe.name}
            leftIcon={probeIcon}
            rightIcon={batteryIcon}
            backgroundColor="surfaceSecondaryCard"
          />
        )}
      </View>
    </SlideUp>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ settings: { gap: spacing.sm } }));

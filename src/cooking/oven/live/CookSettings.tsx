import { View } from 'react-native';
import { readActiveCook } from '@/cooking/oven/active/activeCook';
import type { CookAnalytics } from '@/cooking/oven/active/logCookClick';
import { useAddTime } from '@/cooking/oven/active/useAddTime';
import type { DualCookLook } from '@/cooking/oven/settings/editor/DualCookSettings';
import { ToafCookSettings } from '@/cooking/oven/settings/editor/ToafCookSettings';
import type { CookSettingsChange, OvenCookMethod, OvenCookSettings } from '@/cooking/oven/settings/types';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeSelector } from '@/state/device/probeSelectors';
import { processSessionIdSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { StatusCard } from '@/ui/shared/cards/StatusCard';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import { useStable } from '@/ui/shared/useStable';
import { SlideUp } from './SlideUp';
import { useCookEdits } from './useCookEdits';
import { useTimeLeft } from './useTimeLeft';

interface Props {
  deviceId: string;
  /** The oven waits for the user, who has to see more of that than of the settings. */
  isActiveStep: boolean;
  isDisabled: boolean;
  analytics: CookAnalytics;
  onToggle?: (isOpen: boolean) => void;
}

const NO_SETTINGS: OvenCookSettings = { cooking_methods: [] };
const singleCook = {
  hasCookMethodTitle: true,
  cardBackgroundColor: 'surfaceSecondaryCard',
  cardSpacing: 'sm',
} as const;

/** Changes the cook that runs in an oven, in a sheet at the foot of its screen. */
export function CookSettings({ deviceId, isActiveStep, isDisabled, analytics, onToggle }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'smartToafLanding' });
  const styles = useStyles();
  const processId = useAppSelector((state) => processSessionIdSelector(state, { deviceId })) ?? '';
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId }));
  const session = process?.cookingSessions?.[0];
  // The oven tells what it was told.
  const settings = (session?.settings as OvenCookSettings | undefined) ?? NO_SETTINGS;
  const { cookSettings, change, skipMethod, removeLastMethod } = useCookEdits({
    deviceId,
    processId,
    settings,
    analytics,
  });
  const { timeLeft, changeTime } = useTimeLeft({ deviceId, processId, analytics, change });
  const { askForTime } = useAddTime({ deviceId, sessionId: processId, analytics, content: 'rest_time' });
  const probeAddress = settings.probe?.probe_address;
  const probe = useAppSelector((state) => probeSelector(state, { probeAddress }));
  const { probeIcon, batteryIcon } = useProbeAssets(probeAddress);
  const own = useOwnDialog();

  const [first, second] = settings.cooking_methods;
  const isSecondRunning = !!second && session?.method_id === second.method_id;
  const { isRemoveFood, currentCookSetting } = readActiveCook(process);
  /** The oven has stopped for food that is done. A higher target alone doesn't let it cook on: it wants to know how long. */
  function changeCook(edit: CookSettingsChange) {
    const { target_temp: newTarget = 0 } = edit.updates.probe ?? {};
    const cooksOn = isRemoveFood && newTarget > (cookSettings.probe?.target_temp ?? 0);
    changeTime(edit);
    if (cooksOn) void askForTime(currentCookSetting);
  }
  const nameOf = (method: OvenCookMethod) => t(`common:ovenMethod.${method.cooking_method}`);
  /** By the time of the answer the oven may have gone on to the second function. */
  const confirm = useStable((act: () => void) => {
    if (!isSecondRunning) act();
  });
  function ask(title: string, bodyText: string, act: () => void) {
    own(
      modalPortal.show('InfoDrawer', {
        title,
        bodyText,
        buttons: [
          {
            children: title,
            variant: 'destructivePrimary',
            closeOnPress: true,
            onPress: () => confirm(act),
          },
          { children: t('cancel'), variant: 'transparent', closeOnPress: true },
        ],
      }),
    );
  }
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
          hasProbe={!!probe && !!session?.temp_based}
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

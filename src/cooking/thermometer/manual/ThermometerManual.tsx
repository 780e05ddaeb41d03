import { useMemo, useState } from 'react';
import { ScrollView, View } from 'react-native';
import Animated, { SlideInDown } from 'react-native-reanimated';
import { guideIcons } from '@/base/catalogue/temperatureGuide';
import { wait } from '@/base/wait';
import { SetupCookConnectivity } from '@/cooking/setup/SetupCookConnectivity';
import { useLeaveSetup } from '@/cooking/setup/useLeaveSetup';
import { useMultiCookDisconnected } from '@/cooking/setup/useMultiCookDisconnected';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { logClick, logEvent } from '@/platform/analytics';
import { notificationError, notificationSuccess } from '@/platform/haptics';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { Alert } from '@/ui/design/controls/Alert';
import { Button } from '@/ui/design/controls/Button';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';
import { DoublePressShield } from '@/ui/shared/DoublePressShield';
import { Fade } from '@/ui/shared/Fade';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { getDigitsStringFromNumber } from '@/ui/shared/selectors/digits';
import { NumberDisplay } from '@/ui/shared/selectors/NumberDisplay';
import { Numpad } from '@/ui/shared/selectors/Numpad';
import { PillCard } from '@/ui/shared/selectors/PillCard';
import { SelectorTitle } from '@/ui/shared/selectors/SelectorTitle';
import { useStable } from '@/ui/shared/useStable';
import type { ProbeEntry } from './probeEntry';
import { SelectProbes } from './SelectProbes';
import { AmbientSettingsItem, SettingsItem } from './SettingsItem';
import { canStart, getStartLabel, getWayAround } from './startButtons';
import { useManualSaveSettings } from './useManualSaveSettings';
import { useManualSetup } from './useManualSetup';
import { useMiniOvenButton } from './useMiniOvenButton';
import { type StartResult, useStartManualCook } from './useStartManualCook';
import { useTargetKeypad } from './useTargetKeypad';

interface Props {
  route: { params: { deviceId: string; probeAddress?: string; analytics?: object } };
}

/** The phone feels the success after the button has been felt. */
const HAPTIC_GAP_MS = 50;
const feature = { feature_code: 'cook_control_manual' } as const;
const addressesOf = (probes: readonly ProbeEntry[]) => probes.map(({ address }) => address);

/** Sets up a thermometer's cook by hand, and starts it on one or more probes. */
export function ThermometerManual({ route: { params } }: Props) {
  const { deviceId, probeAddress, analytics } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'manualSetup' });
  // Beside large texts a small phone has no room for two settings in a row, nor for them above the probes.
  const isNarrow = useHasLargeTexts();
  const styles = useStyles({ isNarrow });
  const { goBack } = useAppNavigation();
  const leaveSetup = useLeaveSetup();
  const setup = useManualSetup();
  const { food } = setup;

  const [isFirstEntry, setFirstEntry] = useState(true);
  const [isTyping, setTyping] = useState(true);
  const keypad = useTargetKeypad();
  const closeKeypad = () => {
    setTyping(false);
    setFirstEntry(false);
  };
  const saveTarget = () => {
    const target = keypad.save();
    if (target === undefined) return;
    setup.typeTarget(target);
    closeKeypad();
  };
  const retypeTarget = () => {
    keypad.start(setup.targetTemp);
    setTyping(true);
  };
  const handleClose = useStable(() => {
    if (!isTyping || isFirstEntry) return goBack();
    setTyping(false);
  });
  useBackHandler(isTyping && !isFirstEntry, handleClose);
  const openGuide = () =>
    modalPortal.show('TempGuideDrawer', {
      onSelect(choice) {
        setup.takeFromGuide(choice);
        closeKeypad();
      },
    });

  const [selectedProbes, setSelectedProbes] = useState<ProbeEntry[]>([]);
  const [startedProbes, setStartedProbes] = useState<ProbeEntry[]>([]);
  const [failure, setFailure] = useState<'allProbesFailed' | 'someProbesFailed'>('allProbesFailed');
  const failedProbes = selectedProbes.filter(({ hasFailed }) => hasFailed);
  const hasFailures = failedProbes.length > 0;

  async function leave(started: readonly ProbeEntry[]) {
    await wait(HAPTIC_GAP_MS);
    notificationSuccess();
    leaveSetup({ deviceId, probeAddress: started.length === 1 ? started[0]?.address : undefined });
  }
  function finishStart({ successfulProbes, failedProbes: failed, allProbesFailed }: StartResult) {
    const started = [...startedProbes, ...successfulProbes];
    setStartedProbes(started);
    if (failed.length === 0) return void leave(started);
    logEvent('device.cooking_session.start_failed', {
      device_id: deviceId,
      successful_probe_ids: addressesOf(successfulProbes),
      failed_probe_ids: addressesOf(failed),
    });
    notificationError();
    setSelectedProbes(failed);
    setFailure(allProbesFailed ? 'allProbesFailed' : 'someProbesFailed');
  }
  const { startCook, isStartingCook } = useStartManualCook({
    deviceId,
    selectedProbes,
    cookingParams: setup.cookingParams,
    onComplete: useStable(finishStart),
  });

  const miniOvenButton = useMiniOvenButton({
    cookingParams: setup.cookingParams,
    selectedProbes,
    analytics,
  });
  const { favoriteButton } = useManualSaveSettings({ deviceId, cookingParams: setup.cookingParams });
  const barButtons = miniOvenButton ? [miniOvenButton, favoriteButton] : favoriteButton;
  const probeAddresses = useMemo(() => addressesOf(selectedProbes), [selectedProbes]);
  const { disconnectedStatus, disconnectedProbeAddresses, connectedProbeAddresses } =
    useMultiCookDisconnected({ deviceId, probeAddresses });
  const situation = { disconnectedStatus, hasFailures };
  const wayAround = getWayAround(situation);

  function start() {
    if (hasFailures) {
      const extra_attributes = { probe_ids: probeAddresses };
      logClick(SCREENS.THERMOMETER_MANUAL, {
        ...feature,
        component_name: 'manual_retry_button',
        extra_attributes,
      });
    }
    startCook();
  }
  function goAround() {
    if (wayAround === 'startConnectedProbe') {
      startCook(selectedProbes.filter(({ address }) => connectedProbeAddresses.includes(address)));
      return;
    }
    const extra_attributes = { probe_ids: addressesOf(failedProbes) };
    logClick(SCREENS.THERMOMETER_MANUAL, {
      ...feature,
      component_name: 'manual_continue_without_button',
      extra_attributes,
    });
    leave(startedProbes);
  }

  const { toDisplayValue } = useTemperatureConverter();
  const target = isTyping ? keypad.digits : getDigitsStringFromNumber(toDisplayValue(setup.targetTemp));
  const probes = (
    <SelectProbes
      deviceId={deviceId}
      preSelectedProbeAddress={probeAddress}
      selectedProbes={selectedProbes}
      setSelectedProbes={setSelectedProbes}
      isStartingCook={isStartingCook}
    />
  );
  return (
    <View style={styles.screen}>
      <NavBar
        leftComponent="closeButtonAlt"
        rightComponent={isTyping ? undefined : barButtons}
        onBackButtonPress={handleClose}
        hasBorderBottom={false}
      />
      <ScrollView contentContainerStyle={styles.body} showsVerticalScrollIndicator={false}>
        <SetupCookConnectivity
          deviceId={deviceId}
          probeAddresses={probeAddresses}
          shouldHide={isTyping}
          style={styles.message}
        />
        <CollapsibleView isOpen={hasFailures}>
          <View style={styles.message}>
            <Alert
              variant="warning"
              bodyVariant="subheadline"
              title={t('alertTitle', { context: failure, count: failedProbes.length })}
              body={t('alertDescription', { context: failure, count: failedProbes.length })}
            />
          </View>
        </CollapsibleView>
        <View style={styles.target}>
          <SelectorTitle
            title={t('target')}
            titleColor="textPrimary"
            errorMessage={isTyping ? keypad.shownError : undefined}
          />
          <NumberDisplay
            ref={keypad.display}
            label={t('target')}
            digits={target}
            hasEdited={isTyping && keypad.hasEdited}
            unitSymbol="°"
            suggestedValueColor={isFirstEntry ? 'textDisabled' : 'textPrimary'}
            onPress={isTyping ? undefined : retypeTarget}
          />
          <PillCard
            title={food?.name ?? t('tempGuide')}
            icon={food ? guideIcons[food.icon] : 'ingredients'}
            onPress={openGuide}
          />
        </View>
        {!isTyping && (
          <Fade style={styles.settings}>
            <View style={styles.row}>
              <SettingsItem
                overline={t('removeFromHeat')}
                value={setup.removeTemp && `${toDisplayValue(setup.removeTemp)}°`}
                onPress={setup.selectRemoval}
              />
              <SettingsItem
                overline={t('restingTimer')}
                value={
                  setup.restTime &&
                  t('common:cookTime', { val: setup.restTime, style: 'short', stripCommas: true })
                }
                onPress={setup.selectRest}
              />
            </View>
            <View style={styles.row}>
              <AmbientSettingsItem value={setup.ambientAlertsTemp} onPress={setup.selectAmbientAlerts} />
              <SettingsItem
                overline={t('flipNotification')}
                value={t(setup.hasFlipNotification ? 'on' : 'off')}
                onPress={setup.toggleFlip}
              />
            </View>
          </Fade>
        )}
        {!isTyping && isNarrow && <View style={styles.scrolledProbes}>{probes}</View>}
      </ScrollView>
      {isTyping ? (
        <Animated.View key="keypad" entering={isFirstEntry ? undefined : SlideInDown}>
          <Numpad
            onNumberPress={keypad.handleNumberPress}
            onBackspace={keypad.handleBackspace}
            onSave={saveTarget}
            isSaveDisabled={!!keypad.errorMessage}
          />
        </Animated.View>
      ) : (
        <Animated.View key="footer" entering={SlideInDown}>
          <ScreenFooter style={styles.footer}>
            {!isNarrow && probes}
            <View style={styles.buttons}>
              {wayAround && (
                <Button variant="transparent" size="large" disabled={isStartingCook} onPress={goAround}>
                  {t(wayAround, { count: connectedProbeAddresses.length })}
                </Button>
              )}
              <LoadingButton
                variant="primary"
                size="large"
                isLoading={isStartingCook}
                disabled={isStartingCook || selectedProbes.length === 0 || !canStart(situation)}
                onPress={start}
              >
                {t(getStartLabel(situation), { count: disconnectedProbeAddresses.length })}
              </LoadingButton>
            </View>
          </ScreenFooter>
          <DoublePressShield />
        </Animated.View>
      )}
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }, { isNarrow }: { isNarrow: boolean }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  body: { flexGrow: 1, paddingBottom: spacing.sm },
  message: { paddingHorizontal: spacing.sm, paddingBottom: spacing.s },
  target: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: spacing.sm },
  settings: { gap: spacing.sm, paddingHorizontal: spacing.sm, paddingTop: spacing.sm },
  row: { flexDirection: isNarrow ? 'column' : 'row', gap: spacing.sm },
  scrolledProbes: { paddingTop: spacing.sm },
  footer: { gap: spacing.sm, paddingTop: spacing.sm, backgroundColor: colors.surfacePrimaryCard },
  buttons: { gap: spacing.s, paddingHorizontal: spacing.sm, paddingBottom: spacing.s },
}));

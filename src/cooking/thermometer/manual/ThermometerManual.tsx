import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import Animated, { SlideInDown } from 'react-native-reanimated';
import { guideIcons } from '@/base/catalogue/temperatureGuide';
import { InsertProbeNote } from '@/cooking/setup/InsertProbeNote';
import { SetupCookConnectivity } from '@/cooking/setup/SetupCookConnectivity';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { headings } from '@/platform/headings';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { Alert } from '@/ui/design/controls/Alert';
import { Button } from '@/ui/design/controls/Button';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { getDigitsStringFromNumber } from '@/ui/shared/selectors/digits';
import { NumberDisplay } from '@/ui/shared/selectors/NumberDisplay';
import { Numpad } from '@/ui/shared/selectors/Numpad';
import { PillCard } from '@/ui/shared/selectors/PillCard';
import { SelectorTitle } from '@/ui/shared/selectors/SelectorTitle';
import { useFinished } from '@/ui/shared/useFinished';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { ManualSettings } from './ManualSettings';
import { SelectProbes } from './SelectProbes';
import { useManualSaveSettings } from './useManualSaveSettings';
import { useManualSetup } from './useManualSetup';
import { useMiniOvenButton } from './useMiniOvenButton';
import { useProbeStarts } from './useProbeStarts';
import { useTargetKeypad } from './useTargetKeypad';

interface Props {
  route: { params: { deviceId: string; probeAddress?: string; analytics?: object } };
}

/** Screen for setting up a manual cook and starting it on one or more probes. */
export function ThermometerManual({ route: { params } }: Props) {
  const { deviceId, probeAddress, analytics } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'manualSetup' });
  // With large texts, a small phone has no room for two settings in a row, or for the settings above the probes.
  const isNarrow = useHasLargeTexts();
  const styles = useStyles();
  const { goBack } = useAppNavigation();
  useCloseScreenWithAppliance(deviceId);
  const setup = useManualSetup();
  const { food } = setup;

  const [isFirstEntry, setFirstEntry] = useState(true);
  const [isTyping, setTyping] = useState(true);
  // The focus was on the keypad's Save button, which disappears.
  useFinished(isTyping, headings.resetFocus);
  // The focus was on the target, which can't be pressed while the keypad is open.
  useFinished(!isTyping, headings.resetFocus);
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
  const handleClose = useStableCallback(() => {
    if (!isTyping || isFirstEntry) return goBack();
    setTyping(false);
  });
  useBackHandler(isTyping && !isFirstEntry, handleClose);
  const closeDialogWithView = useCloseDialogWithView();
  const openGuide = () =>
    closeDialogWithView(
      modalPortal.show('TempGuideDrawer', {
        onSelect(choice) {
          setup.takeFromGuide(choice);
          closeKeypad();
        },
      }),
    );

  const { cookingParams } = setup;
  const starts = useProbeStarts({ deviceId, cookingParams });
  const { selectedProbes, probeAddresses, isStartingCook, failureOptions, startButton, partialStart } =
    starts;
  const miniOvenButton = useMiniOvenButton({ cookingParams, selectedProbes, analytics });
  const { favoriteButton } = useManualSaveSettings({ deviceId, cookingParams });
  const barButtons = miniOvenButton ? [miniOvenButton, favoriteButton] : favoriteButton;

  const { toDisplayValue } = useTemperatureConverter();
  const target = isTyping ? keypad.digits : getDigitsStringFromNumber(toDisplayValue(setup.targetTemp));
  const probes = (
    <SelectProbes
      deviceId={deviceId}
      preSelectedProbeAddress={probeAddress}
      selectedProbes={selectedProbes}
      setSelectedProbes={starts.setSelectedProbes}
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
        <CollapsibleView isOpen={starts.hasFailures}>
          <View style={styles.message}>
            <Alert
              variant="warning"
              bodyVariant="subheadline"
              title={t('alertTitle', failureOptions)}
              body={t('alertDescription', failureOptions)}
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
            suggestedValueColor={isFirstEntry ? 'textSecondary' : 'textPrimary'}
            onPress={isTyping ? undefined : retypeTarget}
          />
          <PillCard
            title={food?.name ?? t('tempGuide')}
            icon={food ? guideIcons[food.icon] : 'ingredients'}
            onPress={openGuide}
          />
        </View>
        {!isTyping && <ManualSettings setup={setup} isNarrow={isNarrow} />}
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
              <InsertProbeNote
                cooks={probeAddresses.map((probe_address) => ({
                  probe_address,
                  target_temp: setup.targetTemp,
                  remove_temp: setup.removeTemp,
                }))}
              />
              {partialStart && (
                <Button
                  variant="transparent"
                  size="large"
                  disabled={isStartingCook}
                  actionKey={partialStart.label}
                  onPress={partialStart.press}
                >
                  {t(partialStart.label, { count: partialStart.count })}
                </Button>
              )}
              <LoadingButton
                variant="primary"
                size="large"
                isLoading={isStartingCook}
                disabled={startButton.isDisabled}
                actionKey="start"
                onPress={startButton.press}
              >
                {t(startButton.label, { count: startButton.count })}
              </LoadingButton>
            </View>
          </ScreenFooter>
        </Animated.View>
      )}
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  body: { flexGrow: 1, paddingBottom: spacing.sm },
  message: { paddingHorizontal: spacing.sm, paddingBottom: spacing.s },
  // Takes the free space. Fixed space above it would push the settings below the footer of small phones.
  target: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: spacing.sm },
  scrolledProbes: { paddingTop: spacing.sm },
  footer: { gap: spacing.sm, paddingTop: spacing.sm, backgroundColor: colors.surfacePrimaryCard },
  buttons: { gap: spacing.s, paddingHorizontal: spacing.sm, paddingBottom: spacing.s },
}));

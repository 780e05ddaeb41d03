/*
 * Connects the running cook of an oven to the settings editor inside a sheet that slides up.
 * `useLiveCookSettings` supplies both the values and the functions that change them. Edits in the
 * editor go straight to `changeCook`, while skipping or removing a cooking function first passes
 * through a confirmation dialog. Which of two functions is running decides the buttons on their
 * cards, and whether a late confirmation still counts.
 */
import { View } from 'react-native';
import type { CookAnalytics } from '@/cooking/oven/active/logCookClick';
import type { DualCookDisplayProps } from '@/cooking/oven/settings/editor/DualCookSettings';
import { ToafCookSettings } from '@/cooking/oven/settings/editor/ToafCookSettings';
import type { OvenCookMethod } from '@/cooking/oven/settings/types';
import { useConfirmation } from '@/cooking/setup/useEndConfirmation';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeSelector } from '@/state/device/probeSelectors';
import { distinctNameSelector } from '@/state/device/selectors';
import { processSessionIdSelector } from '@/state/process/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { StatusCard } from '@/ui/shared/cards/StatusCard';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { SlideUp } from './SlideUp';
import { useLiveCookSettings } from './useLiveCookSettings';

interface Props {
  deviceId: string;
  /** Whether the oven waits for the user. The sheet is then smaller, to leave room for the step. */
  isActiveStep: boolean;
  /**
   * Makes the content inert. A sheet that is already open can still be closed.
   */
  isDisabled: boolean;
  analytics: CookAnalytics;
  /**
   * Handed to `SlideUp`, which also reports false if it unmounts while open.
   */
  onToggle?: (isOpen: boolean) => void;
}

/**
 * Defined outside the component, so the editor receives the same object on each render.
 */
const singleCook = {
  hasCookMethodTitle: true,
  cardBackgroundColor: 'surfaceSecondaryCard',
  cardSpacing: 'sm',
} as const;

/** Sheet at the bottom of the screen for changing the oven's running cook. */
export function CookSettings({ deviceId, isActiveStep, isDisabled, analytics, onToggle }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'smartToafLanding' });
  const styles = useStyles();
  // The editor shows `cookSettings`, while the ids, the names in the dialogs and the probe address
  // below are read from `settings`.
  const { cookSettings, settings, timeLeft, runningId, hasProbe, changeCook, skipMethod, removeLastMethod } =
    useLiveCookSettings(deviceId, analytics);
  const probeAddress = settings.probe?.probe_address;
  const probe = useAppSelector((state) => probeSelector(state, { probeAddress }));
  const { probeIcon, batteryIcon } = useProbeAssets(probeAddress);
  const showConfirmation = useConfirmation(
    useAppSelector((state) => processSessionIdSelector(state, { deviceId })),
  );

  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));

  const [first, second] = settings.cooking_methods;
  // A cook with one function has no `second`, so this is false. It is also false if `runningId`
  // matches neither function, which leaves the first card active.
  const isSecondRunning = !!second && runningId === second.method_id;
  const nameOf = (method: OvenCookMethod) => t(`common:ovenMethod.${method.cooking_method}`);
  // The dialog may be answered many renders after it opened, so the check must use the current
  // `isSecondRunning`, not the value from the render that opened the dialog.
  const confirm = useStableCallback((action: () => void) => {
    // Ignore the user's answer if the oven has begun the second cooking function meanwhile.
    if (!isSecondRunning) action();
  });
  // The title doubles as the label of the confirming button. `action` runs only through `confirm`.
  const confirmChange = (title: string, text: string, action: () => void) =>
    showConfirmation({ title, name, text, button: title, cancel: t('cancel') }, () => confirm(action));
  // The closure keeps the `first` of this render, so the function that is skipped is the one named
  // in the dialog, even if a new report arrives meanwhile.
  function confirmSkip() {
    if (!first?.cooking_method || !first.method_id) return;
    const values = { cookingFunction: nameOf(first) };
    confirmChange(t('skipTitle', values), t('skipDescription', values), () => skipMethod(first.method_id));
  }
  // In `useCookEdits`, `removeLastMethod` cuts the last entry off the shown list without looking
  // for the id. This fits as long as the second function is also the last.
  function confirmRemoval() {
    if (!second?.cooking_method || !second.method_id) return;
    const values = { cookingFunction: nameOf(second) };
    confirmChange(t('deleteTitle', values), t('deleteDescription', values), () =>
      removeLastMethod(second.method_id),
    );
  }
  // Entries belong to the cards by position. While the first function runs, card 0 offers to skip
  // it and card 1 to remove the second. Once the second runs, card 0 is tagged as completed and
  // card 1 has no entry, so neither button is offered.
  const setupCardProps: DualCookDisplayProps['setupCardProps'] = isSecondRunning
    ? [{ tag: t('cookSettingsCompletedTag'), disabled: true }]
    : [
        { rightCornerButton: { text: t('cookSettingsSkipButton'), onPress: confirmSkip } },
        { rightCornerButton: { text: t('cookSettingsRemoveButton'), onPress: confirmRemoval } },
      ];
  // The probe card is left out if the store has no record for the address, as with another user's
  // probe.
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

/*
 * Shows the buttons that start the foods of a multi-probe cook and adapts them to probes that are
 * disconnected and cooks that have failed. The starter, owned by the parent, starts the cooks and
 * reports how that went, while the connection status comes from a hook that watches the given
 * probes. Both feed the text of the main button and decide which second button appears, if any.
 * Presses that follow a problem are logged with the probes they concern.
 */
import { InsertProbeNote } from '@/cooking/setup/InsertProbeNote';
import { DisconnectedStatus, useMultiCookDisconnected } from '@/cooking/setup/useMultiCookDisconnected';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import type { MultiPresetResult } from '../multiPresets';
import { getThermometerResults } from '../presetResults';
import { getStartText } from './startButtons';
import type { useStartThermometerPreset } from './useStartThermometerPreset';

interface Props {
  /** Id of the hub. */
  deviceId: string;
  /**
   * Each food brings its own preset and probe. A food may have no probe.
   */
  foods: readonly MultiPresetResult[];
  probeAddresses: readonly string[];
  /** Estimated cooking time of the first food, in seconds. Undefined if its settings were changed. */
  estimatedTime: number | undefined;
  isDisabled: boolean;
  /**
   * Passed in rather than created here, so the footer shows the same progress and failures that
   * its parent sees.
   */
  starter: ReturnType<typeof useStartThermometerPreset>;
}

/**
 * All presses logged here share the screen and feature, and differ only in the component's name
 * and the probes.
 */
const logPress = (component_name: string, probe_ids: readonly string[]) =>
  logClick(SCREENS.PRESETS, {
    feature_code: 'times_temps',
    component_name,
    extra_attributes: { probe_ids },
  });

/** The button that starts all foods. If some can't be started, a second button continues without them. */
export function StartFooter({ deviceId, foods, probeAddresses, estimatedTime, isDisabled, starter }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const styles = useStyles();
  const { startCook, isStartingCook, allSessionsFailed, someSessionFailed } = starter;
  const { disconnectedStatus, disconnectedProbeAddresses, connectedProbeAddresses } =
    useMultiCookDisconnected({ deviceId, probeAddresses });
  // Decides both which second button is shown and which button gets the spinner, because
  // isStartingCook doesn't tell which one was pressed.
  const isMissingSome = disconnectedStatus === DisconnectedStatus.SomeProbesDisconnected;
  const count = foods.length;

  // Only a press after a failure is logged here, as a retry. No list is passed to startCook,
  // unlike in startConnected.
  function start() {
    if (allSessionsFailed || someSessionFailed) logPress('presets_retry_start_cook', probeAddresses);
    startCook();
  }
  // Narrows the foods to those on connected probes. With foods on p1 and p2 and only p1 connected,
  // just the first is started.
  function startConnected() {
    logPress('presets_start_connected_probes', connectedProbeAddresses);
    startCook(foods.filter(({ probe }) => connectedProbeAddresses.includes(probe?.address ?? '')));
  }
  // Starts nothing. It leaves for the cook control screen and accepts that some cooks have failed.
  function continueWithout() {
    logPress('presets_continue_without_them', probeAddresses);
    starter.navigateToCookControl(true);
  }
  // Disconnected probes take precedence: while some are missing, the second button offers the
  // connected ones, even if a start has failed as well. Continuing without the failed foods is
  // offered only when no such gap exists. The note gets each food's cook settings, with the
  // address of its probe written last so that it wins over one in the settings.
  return (
    <ScreenFooter style={styles.footer}>
      <InsertProbeNote
        cooks={foods.map(({ resultNode, probe }) => ({
          ...getThermometerResults(resultNode).cook_settings,
          probe_address: probe?.address,
        }))}
      />
      <LoadingButton
        variant="primary"
        size="large"
        disabled={isDisabled || isStartingCook}
        isLoading={isStartingCook && !isMissingSome}
        actionKey="start"
        onPress={start}
      >
        {getStartText(t, {
          disconnectedStatus,
          disconnectedCount: disconnectedProbeAddresses.length,
          allSessionsFailed,
          someSessionFailed,
          foodCount: count,
          estimatedTime,
        })}
      </LoadingButton>
      {isMissingSome ? (
        <LoadingButton
          variant="transparent"
          size="large"
          disabled={isStartingCook}
          isLoading={isStartingCook}
          actionKey="startConnected"
          onPress={startConnected}
        >
          {t('startConnectedProbe', { count: connectedProbeAddresses.length })}
        </LoadingButton>
      ) : (
        someSessionFailed && (
          <LoadingButton variant="transparent" size="large" onPress={continueWithout}>
            {t('continueWithout', { count })}
          </LoadingButton>
        )
      )}
    </ScreenFooter>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  footer: { gap: spacing.s, marginBottom: spacing.s, paddingTop: spacing.s, paddingHorizontal: spacing.sm },
}));

/*
 * Holds the state of an oven preset's screen and connects its two halves, the checklist and the
 * footer. The preset's settings are converted once, merged with any given changes and then kept by
 * `useToafCookSettings`, which the keep warm button and the settings editor both update.
 * `useToafPresetsResults` gets these settings with the checked steps and the edit flag, and
 * returns the selected probe, the scanned probes and the handler that starts the cook. Selecting
 * or removing a probe changes the list of steps, so it also resets the checklist.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ScrollView, type ScrollViewInstance, View } from 'react-native';
import { mergeFields } from '@/base/mergeFields';
import { OvenConnectionStatusCard } from '@/cooking/oven/cards/OvenConnectionStatusCard';
import type { ChosenCookSettings } from '@/cooking/oven/settings/types';
import { useToafCookSettings } from '@/cooking/oven/settings/useToafCookSettings';
import { useEditWarning } from '@/cooking/presets/useEditWarning';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick, logImpression } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { doNotShowAgainSelector } from '@/state/calculator/selectors';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import { isReachableSelector } from '@/state/device/reachability';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useThemeType } from '@/ui/design/theme/themeType';
import { InstructionsCard } from '@/ui/shared/cards/InstructionsCard';
import { convertToafPresetSettings } from '../ovenPresets';
import { getPresetStepImageUrl, getToafResults } from '../presetResults';
import { ResultsFooterCard } from './ResultsFooterCard';
import { useToafPresetsResults } from './useToafPresetsResults';

/**
 * Used for both reading and storing the user's choice to hide the warning. The two must use the
 * same key, or the choice would have no effect.
 */
const EDIT_WARNING = 'editResultsWarning';
const feature = { feature_code: 'oven_probe_interconnectivity' } as const;

export interface ToafResultsProps {
  deviceId: string;
  /** Address of the probe for which the user opened the presets. */
  probeAddress?: string;
  /** The choices that led to the preset, beginning with the food's category. */
  selectedNodes: readonly CalculatorAppTree[];
  /** Node of the preset tree that has the preset. */
  resultNode: CalculatorAppTree;
  changedSettings?: ChosenCookSettings;
}

/** Shows an oven's preset: a checklist of its preparation steps, and the settings for its start. */
export function ToafResults(props: ToafResultsProps) {
  const { deviceId, selectedNodes, resultNode, probeAddress, changedSettings = {} } = props;
  const { navigate } = useAppNavigation();
  const result = getToafResults(resultNode);
  // The initializer runs only on mount, so this stays the preset's own settings, without
  // `changedSettings` or later edits. It is passed to `useToafPresetsResults` next to the current
  // settings. A new `resultNode` doesn't refresh it unless the component is mounted again.
  const [initialCookSettings] = useState(() => convertToafPresetSettings(result.cook_settings));
  const { cookSettings, updateCookSettings, setCookSettings } = useToafCookSettings(
    mergeFields(initialCookSettings, changedSettings),
  );
  // Set when the editor hands back settings. Switching keep warm doesn't set it.
  const [wasEdited, setEdited] = useState(false);
  // These are positions in the filtered list that is on the screen, not in the preset's full list.
  // With steps A, B and C, where B is for a thermometer, index 1 means C without a probe, but B
  // with one.
  const [checkedSteps, setCheckedSteps] = useState<readonly number[]>([]);

  const {
    disableStartButton,
    startCookLoading,
    selectedProbe,
    validScannedProbes,
    startCooking,
    setSelectedProbe,
    openScanProbesDrawer,
  } = useToafPresetsResults({
    deviceId,
    selectedNodes,
    resultNode,
    initialCookSettings,
    cookSettings,
    checkedSteps,
    wasEdited,
  });

  // Uncheck all steps when a probe is selected or removed, because the steps then change.
  const hasProbe = !!selectedProbe;
  const [hadProbe, setHadProbe] = useState(hasProbe);
  // Setting state while rendering makes React render again at once, before the old checks are
  // shown with the new steps. The comparison ends this after one extra pass. Only the presence of
  // a probe is compared, so replacing one probe by another keeps the checks.
  if (hadProbe !== hasProbe) {
    setHadProbe(hasProbe);
    setCheckedSteps([]);
  }

  // Select the given probe only once. The user may remove it again on purpose.
  const initialProbe = useAppSelector((state) => accessoriesProbesSelector(state)[probeAddress ?? '']);
  const hasProbeOption = !!result.cook_settings.temp_based;
  const canUseInitialProbe = hasProbeOption && !!initialProbe;
  // An effect event reads the latest probe record without being a dependency. Otherwise each
  // update of that record could select the probe again.
  const selectInitialProbe = useEffectEvent(() => setSelectedProbe(initialProbe));
  useEffect(() => {
    if (canUseInitialProbe) selectInitialProbe();
  }, [canUseInitialProbe]);

  const probeCount = validScannedProbes.length;
  // Stays 0 for presets without a probe option, so no detection is logged for them.
  const detected = hasProbeOption ? probeCount : 0;
  const names = selectedNodes.map(({ name }) => name ?? '');
  const selectedNodesNames = names.join(', ');
  const logDetected = useEffectEvent(() =>
    logImpression(SCREENS.PRESETS, {
      ...feature,
      component_name: 'preset_probe_detected',
      component_content: selectedNodesNames,
      extra_attributes: { number_of_probes: probeCount },
    }),
  );
  // Logs again whenever the number changes to another one above zero: going from 1 to 2 logs,
  // going from 2 to 0 doesn't.
  useEffect(() => {
    if (detected > 0) logDetected();
  }, [detected]);

  function chooseProbe() {
    logClick(SCREENS.PRESETS, {
      ...feature,
      component_name: detected > 0 ? 'preset_probe_detected' : 'preset_probe_cook',
      component_content: names.join(','),
      extra_attributes: { number_of_probes: probeCount },
    });
    // The estimate comes from the first cooking method only, and is undefined if the preset has
    // none.
    openScanProbesDrawer({
      estimatedCookingTime: result.cook_settings.cooking_methods?.[0]?.temp_based?.estimated_cooking_time,
    });
  }

  const tempBasedOnly = !!resultNode.data?.temp_based_only;
  const { setDoNotShowAgain } = useSliceActions('Calculator');
  const warnOfEdit = useEditWarning({
    texts: 'timesTempsToafResults',
    isOff: useAppSelector((state) => doNotShowAgainSelector(state, EDIT_WARNING)),
    disableWarning: () => setDoNotShowAgain(EDIT_WARNING),
  });
  // The navigation is handed to `warnOfEdit` as a callback, not run directly. The editor receives
  // the current settings and probe along with functions that bring changes back into this
  // component's state.
  const openEditor = () =>
    warnOfEdit(() =>
      navigate(SCREENS.SETUP_COOK_MODAL, {
        screen: SCREENS.OVEN_EDIT_COOK_SETTINGS,
        params: {
          cookSettings,
          deviceId,
          selectedProbe,
          tempBasedOnly,
          presetPath: resultNode.path ?? '',
          changeCookSettings(settings: ChosenCookSettings) {
            setCookSettings(settings);
            setEdited(true);
          },
          onProbeSelected: setSelectedProbe,
        },
      }),
    );

  // Here the connection only controls the probe button. Whether Start is disabled comes from
  // `useToafPresetsResults`.
  const isConnected = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  return (
    <View style={commonStyles.flex1}>
      <Steps
        deviceId={deviceId}
        steps={(result.pre_cook_instructions ?? []).filter((step) => hasProbe || !step.is_thermometer)}
        checkedSteps={checkedSteps}
        probeVariant={selectedProbe?.model_variant}
        onChange={setCheckedSteps}
      />
      <ResultsFooterCard
        cookSettings={cookSettings}
        disableStart={disableStartButton}
        startIsLoading={startCookLoading}
        hasProbeOption={hasProbeOption}
        selectedProbe={selectedProbe}
        scannedProbesLength={probeCount}
        disableProbePress={!isConnected}
        tempBasedOnly={tempBasedOnly}
        selectedNodesNames={selectedNodesNames}
        onStartPress={startCooking}
        onKeepWarmPress={() => updateCookSettings({ updates: { keep_warm: !cookSettings.keep_warm } })}
        onSettingsCardPress={openEditor}
        onProbePress={chooseProbe}
      />
    </View>
  );
}

interface StepsProps {
  deviceId: string;
  /**
   * Already filtered by the parent, so thermometer steps are included only while a probe is
   * selected.
   */
  steps: NonNullable<ReturnType<typeof getToafResults>['pre_cook_instructions']>;
  /** Indexes of the checked steps. */
  checkedSteps: readonly number[];
  probeVariant: string | undefined;
  onChange: (checkedSteps: readonly number[]) => void;
}

function Steps({ deviceId, steps, checkedSteps, probeVariant, onChange }: StepsProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'timesTempsToafResults' });
  const { themeType: theme } = useThemeType();
  const styles = useStyles();
  const list = useRef<ScrollViewInstance>(null);
  // The vertical position of each step, refreshed whenever its layout changes. A ref is enough
  // because the positions are read only when scrolling, and storing them shouldn't cause a render.
  const offsets = useRef<Record<number, number>>({});

  /** Checks or unchecks a step, and scrolls to the first step that is still open. */
  function toggle(index: number) {
    const next = checkedSteps.includes(index)
      ? checkedSteps.filter((checked) => checked !== index)
      : [...checkedSteps, index];
    onChange(next);
    // Searches from the top and not from the pressed step. With four steps, 0 and 2 checked,
    // pressing 1 gives [0, 2, 1] and finds 3. Unchecking step 0 finds 0 itself.
    const open = steps.findIndex((_, place) => !next.includes(place));
    // With all steps checked the index is -1 and the list stays where it is. Otherwise a step at
    // 300 is scrolled to 292, which leaves a small gap above it.
    if (open >= 0) list.current?.scrollTo({ y: (offsets.current[open] ?? 0) - LIST_INSET, animated: true });
  }
  return (
    <ScrollView ref={list} contentContainerStyle={styles.list} showsVerticalScrollIndicator={false}>
      <OvenConnectionStatusCard deviceId={deviceId} />
      {steps.map(({ description, image }, index) => {
        const isChecked = checkedSteps.includes(index);
        return (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: steps are identified by their position
            key={index}
            onLayout={({ nativeEvent }) => {
              offsets.current[index] = nativeEvent.layout.y;
            }}
          >
            <InstructionsCard
              title={t('instructionsTitle', { number: index + 1 })}
              description={description}
              image={getPresetStepImageUrl({ image, theme, probeVariant })}
              rightIcon={
                isChecked ? { name: 'checkOnCircle' } : { name: 'checkOffCircle', color: 'textDisabled' }
              }
              mode={isChecked ? 'lowEmphasis' : 'default'}
              isChecked={isChecked}
              onPress={() => toggle(index)}
            />
          </View>
        );
      })}
    </ScrollView>
  );
}

/**
 * Serves as the list's top padding and as the gap above a step after scrolling.
 */
const LIST_INSET = 8;

const useStyles = makeStyles(({ spacing }) => ({
  list: {
    gap: spacing.s,
    paddingTop: LIST_INSET,
    paddingHorizontal: spacing.sm,
    paddingBottom: spacing.m,
  },
}));

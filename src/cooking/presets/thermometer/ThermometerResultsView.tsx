import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { ScrollView, type ScrollViewInstance, View } from 'react-native';
import { SetupCookConnectivity } from '@/cooking/setup/SetupCookConnectivity';
import { DisconnectedStatus, useMultiCookDisconnected } from '@/cooking/setup/useMultiCookDisconnected';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { modelNumberSelector } from '@/state/device/selectors';
import { Alert } from '@/ui/design/controls/Alert';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useThemeType } from '@/ui/design/theme/themeType';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import SegmentedControls from '@/ui/shared/segments/SegmentedControls';
import { CookingOverviewSteps } from '@/ui/shared/steps/CookingOverviewSteps';
import { useStable } from '@/ui/shared/useStable';
import { getCookingPrepSteps, getPresetResultsForSteps, type MultiPresetResult } from '../multiPresets';
import { getThermometerResults } from '../presetResults';
import { logPresetResultAnalytics } from '../resultAnalytics';
import type { PresetsSelectionActions } from '../selection';
import { usePresetsResultsContent } from '../usePresetsResultsContent';
import { ResultsCard } from './cards/ResultsCard';
import { CookingPrepCard } from './prep/CookingPrepCard';
import { getStartText } from './startButtons';
import { useStartThermometerPreset } from './useStartThermometerPreset';

export interface ThermometerResultsProps {
  /** The hub. */
  deviceId: string;
  /** The tree, by path. */
  nodes: CalculatorNodes;
  /** One for each food, in their order. */
  multiPresetResults: readonly MultiPresetResult[];
  presetsSelectionActions: PresetsSelectionActions;
  /** The choices that led here, from the food's category on. */
  selectedNodes: readonly CalculatorAppTree[];
}

const feature = { feature_code: 'times_temps' } as const;
const getAddresses = (foods: readonly MultiPresetResult[]) =>
  foods.flatMap(({ probe }) => probe?.address || []);

/**
 * What a thermometer's foods are cooked by, and the button that starts them. The presets screen stands around it: its
 * bar, and the swipe that leads back.
 */
export function ThermometerResultsView(props: ThermometerResultsProps) {
  const { deviceId, nodes, multiPresetResults, presetsSelectionActions, selectedNodes } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const styles = useStyles();
  const hasMany = multiPresetResults.length > 1;
  const count = multiPresetResults.length;

  const probeAddresses = useMemo(() => getAddresses(multiPresetResults), [multiPresetResults]);
  const { disconnectedStatus, disconnectedProbeAddresses, connectedProbeAddresses } =
    useMultiCookDisconnected({ deviceId, probeAddresses });
  const content = usePresetsResultsContent({ deviceId, nodes, multiPresetResults });
  const { startCook, navigateToCookControl, isStartingCook, allSessionsFailed, someSessionFailed } =
    useStartThermometerPreset({
      deviceId,
      multiPresetResults,
      selectedNodes,
      setMultiPresetResults: presetsSelectionActions.setMultiPresetResults,
      setHowMany: presetsSelectionActions.setHowMany,
    });
  const hasFailed = allSessionsFailed || someSessionFailed;

  const page = useRef<ScrollViewInstance>(null);
  const [segment, setSegment] = useState(0);
  useEffect(() => {
    // What has failed stands there.
    if (hasFailed) setSegment(0);
  }, [hasFailed]);

  const logOpened = useEffectEvent(() =>
    logPresetResultAnalytics({
      eventName: 'times_temps.result.opened',
      multiPresetResults,
      selectedNodes,
      modelNumber: modelNumberSelector(getStore().getState(), { deviceId }),
    }),
  );
  const hasFoods = count > 0;
  useEffect(() => {
    if (hasFoods) logOpened();
  }, [hasFoods]);

  function start() {
    if (hasFailed) {
      logClick(SCREENS.PRESETS, {
        ...feature,
        component_name: 'presets_retry_start_cook',
        extra_attributes: { probe_ids: probeAddresses },
      });
    }
    startCook();
  }
  function startConnected() {
    const foods = multiPresetResults.filter(({ probe }) =>
      connectedProbeAddresses.includes(probe?.address ?? ''),
    );
    logClick(SCREENS.PRESETS, {
      ...feature,
      component_name: 'presets_start_connected_probes',
      extra_attributes: { probe_ids: getAddresses(foods) },
    });
    startCook(foods);
  }
  function continueWithout() {
    logClick(SCREENS.PRESETS, {
      ...feature,
      component_name: 'presets_continue_without_them',
      extra_attributes: { probe_ids: probeAddresses },
    });
    navigateToCookControl(true);
  }

  const getEstimatedTime = ({ resultNode }: MultiPresetResult) =>
    content.shouldShowEstTime(resultNode)
      ? getThermometerResults(resultNode).cook_settings.estimated_cooking_time
      : undefined;
  const isMissingSome = disconnectedStatus === DisconnectedStatus.SomeProbesDisconnected;

  const messages = (
    <SetupCookConnectivity deviceId={deviceId} probeAddresses={probeAddresses} style={styles.message} />
  );
  const failures = (
    <View>
      <CollapsibleView isOpen={allSessionsFailed}>
        <View style={styles.message}>
          <Alert
            variant="warning"
            bodyVariant="subheadline"
            title={t('allSessionsFailedTitle')}
            body={t('allSessionsFailedBody')}
          />
        </View>
      </CollapsibleView>
      <CollapsibleView isOpen={someSessionFailed}>
        <View style={styles.message}>
          <Alert
            variant="warning"
            bodyVariant="subheadline"
            title={t('failedToStartTitle', { count })}
            body={t('failedToStartBody')}
          />
        </View>
      </CollapsibleView>
    </View>
  );
  const cards = (
    <View style={[styles.cards, isStartingCook && commonStyles.sent]}>
      {multiPresetResults.map((food, resultIndex) => (
        <ResultsCard
          // biome-ignore lint/suspicious/noArrayIndexKey: a food is known by its place
          key={resultIndex}
          deviceId={deviceId}
          resultIndex={resultIndex}
          donenessOptions={content.donenessOptions}
          multiPresetResults={multiPresetResults}
          presetsSelectionActions={presetsSelectionActions}
          nodes={nodes}
          hasError={hasFailed}
          estimatedTime={getEstimatedTime(food)}
          handleOpenSettingsEdit={content.handleOpenSettingsEdit}
        />
      ))}
    </View>
  );
  const preparation = usePreparation(multiPresetResults);
  const overview = <CookingOverviewSteps steps={content.overviewSteps} />;

  return (
    <View style={commonStyles.flex1}>
      {hasMany && (
        <View style={styles.segments}>
          <SegmentedControls
            options={[t('cookSessions'), t('cookingOverview')]}
            selectedIndex={segment}
            onChange={(next) => {
              setSegment(next);
              page.current?.scrollTo({ y: 0, animated: false });
            }}
          />
        </View>
      )}
      <ScrollView ref={page} contentContainerStyle={styles.body} showsVerticalScrollIndicator={false}>
        <View>
          {messages}
          {(!hasMany || segment === 0) && failures}
        </View>
        {(!hasMany || segment === 0) && cards}
        {(!hasMany || segment === 1) && preparation}
        {(!hasMany || segment === 1) && overview}
      </ScrollView>
      <ScreenFooter style={styles.footer}>
        <LoadingButton
          variant="primary"
          size="large"
          disabled={content.isButtonDisabled || isStartingCook}
          isLoading={isStartingCook && !isMissingSome}
          onPress={start}
        >
          {getStartText(t, {
            disconnectedStatus,
            disconnectedCount: disconnectedProbeAddresses.length,
            allSessionsFailed,
            someSessionFailed,
            foodCount: count,
            estimatedTime: multiPresetResults[0] && getEstimatedTime(multiPresetResults[0]),
          })}
        </LoadingButton>
        {isMissingSome ? (
          <LoadingButton
            variant="transparent"
            size="large"
            disabled={isStartingCook}
            isLoading={isStartingCook}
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
    </View>
  );
}

/** The steps before the cook, of the food that stands for all. Where they stand is kept while they are out of sight. */
function usePreparation(multiPresetResults: readonly MultiPresetResult[]) {
  const { themeType } = useThemeType();
  const [step, setStep] = useState(0);
  const [isCollapsed, setCollapsed] = useState(false);
  const food = getPresetResultsForSteps(multiPresetResults);
  const steps = useMemo(
    () => (food ? getCookingPrepSteps({ multiPresetResult: food, theme: themeType }) : []),
    [food, themeType],
  );
  const changeStep = useStable((next: number) => {
    setStep(next);
    logClick(SCREENS.PRESETS, {
      ...feature,
      component_name: 'preset_cooking_instructions',
      component_content: getThermometerResults(food?.resultNode).name ?? '',
      component_index: next,
      extra_attributes: { preset_path: food?.resultNode?.path ?? '' },
    });
  });
  if (steps.length === 0) return null;
  return (
    <CookingPrepCard
      steps={steps}
      // Another doneness may have fewer.
      currentStep={Math.min(step, steps.length - 1)}
      isCollapsed={isCollapsed}
      onStepChange={changeStep}
      onCollapsedChange={setCollapsed}
    />
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  segments: { paddingHorizontal: spacing.sm, paddingVertical: spacing.s },
  body: { gap: spacing.sm, paddingHorizontal: spacing.sm, paddingBottom: spacing.m },
  cards: { gap: spacing.sm },
  message: { paddingBottom: spacing.s },
  footer: { gap: spacing.s, marginBottom: spacing.s, paddingTop: spacing.s, paddingHorizontal: spacing.sm },
}));

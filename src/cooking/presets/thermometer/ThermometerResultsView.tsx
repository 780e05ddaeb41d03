/*
 * Lays out the results page of a thermometer preset: a scrolling body with a card for each food,
 * the preparation and the cooking overview, above a footer that starts the cook. Foods come in as
 * props and changes go out through `presetsSelectionActions`, so the page itself keeps only
 * display state, such as the chosen segment and the preparation step. The result of the starter
 * hook goes to the footer and also steers the page, which restyles the cards during a start and
 * shows a message after a failure. With several foods, two segments divide the content; with one,
 * it is all on a single page.
 */
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { ScrollView, type ScrollViewInstance, View } from 'react-native';
import { SetupCookConnectivity } from '@/cooking/setup/SetupCookConnectivity';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { modelNumberSelector } from '@/state/device/selectors';
import { Alert } from '@/ui/design/controls/Alert';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useThemeType } from '@/ui/design/theme/themeType';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';
import SegmentedControls from '@/ui/shared/segments/SegmentedControls';
import { CookingOverviewSteps } from '@/ui/shared/steps/CookingOverviewSteps';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getCookingPrepSteps, getPresetResultsForSteps, type MultiPresetResult } from '../multiPresets';
import { getThermometerResults } from '../presetResults';
import { logPresetResultAnalytics } from '../resultAnalytics';
import type { PresetsSelectionActions } from '../selection';
import { usePresetsResultsContent } from '../usePresetsResultsContent';
import { ResultsCard } from './cards/ResultsCard';
import { CookingPrepCard } from './prep/CookingPrepCard';
import { StartFooter } from './StartFooter';
import { useStartThermometerPreset } from './useStartThermometerPreset';

interface ThermometerResultsProps {
  /** Id of the hub. */
  deviceId: string;
  /** Nodes of the preset tree, keyed by path. */
  nodes: CalculatorNodes;
  /** One entry for each food. */
  multiPresetResults: readonly MultiPresetResult[];
  /**
   * The cards and the starter change the foods through these functions. The list in
   * `multiPresetResults` is not altered in place here; a change arrives as a new list.
   */
  presetsSelectionActions: PresetsSelectionActions;
  /** The choices that led to the preset, beginning with the food's category. */
  selectedNodes: readonly CalculatorAppTree[];
}

/**
 * Shows the presets of the foods for a thermometer, and the button that starts them. The presets screen adds the
 * navigation bar and the swipe to go back.
 */
export function ThermometerResultsView(props: ThermometerResultsProps) {
  const { deviceId, nodes, multiPresetResults, presetsSelectionActions, selectedNodes } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const styles = useStyles();
  const hasMany = multiPresetResults.length > 1;

  // A food without a probe adds nothing, because `flatMap` drops the empty array. Foods with the
  // probes A, none and B give two addresses, so a position in this list is not the position of a
  // food. The memo keeps the same array until the foods change.
  const probeAddresses = useMemo(
    () => multiPresetResults.flatMap(({ probe }) => probe?.address || []),
    [multiPresetResults],
  );
  const content = usePresetsResultsContent({ deviceId, nodes, multiPresetResults });
  const starter = useStartThermometerPreset({
    deviceId,
    multiPresetResults,
    selectedNodes,
    setMultiPresetResults: presetsSelectionActions.setMultiPresetResults,
    setHowMany: presetsSelectionActions.setHowMany,
  });
  const { isStartingCook, allSessionsFailed, someSessionFailed } = starter;
  // This is one flag for the page, not one for each food: every card gets the same value and so
  // the same error border.
  const hasFailed = allSessionsFailed || someSessionFailed;

  const page = useRef<ScrollViewInstance>(null);
  const [segment, setSegment] = useState(0);
  // The effect depends on the flag alone, so it runs when the flag flips and not on every render.
  // The user can therefore go to the second segment while the failure is still shown, without
  // being sent back.
  useEffect(() => {
    // Switch to the first segment, which shows the foods that failed to start.
    if (hasFailed) setSegment(0);
  }, [hasFailed]);

  // As an effect event, this reads the foods and choices of the latest render without being a
  // dependency of the effect below. If they were dependencies, each edit of a food would log
  // another opening. The model number is read from the store at that moment, since the page
  // doesn't need to render again when it changes.
  const logOpened = useEffectEvent(() =>
    logPresetResultAnalytics({
      eventName: 'times_temps.result.opened',
      multiPresetResults,
      selectedNodes,
      modelNumber: modelNumberSelector(getStore().getState(), { deviceId }),
    }),
  );
  const hasFoods = multiPresetResults.length > 0;
  // Waits for the first food, so an empty list logs nothing. Going from one food to two leaves
  // `hasFoods` true and logs nothing more; a list that becomes empty and is filled again counts as
  // a new opening.
  useEffect(() => {
    if (hasFoods) logOpened();
  }, [hasFoods]);

  // Both the cards and the footer take their time from here, so they follow the same rule on when
  // a time may be shown.
  const getEstimatedTime = ({ resultNode }: MultiPresetResult) =>
    content.shouldShowEstTime(resultNode)
      ? getThermometerResults(resultNode).cook_settings.estimated_cooking_time
      : undefined;

  // Built on every render but mounted only while the foods are shown, so the local state and
  // effects of a card start afresh when the user comes back to the first segment. Because the key
  // is the position, removing the first of three foods unmounts the third card, and the first two
  // cards then show the foods that moved up.
  const cards = (
    <View collapsable={false} style={[styles.cards, isStartingCook && commonStyles.sent]}>
      {multiPresetResults.map((food, resultIndex) => (
        <ResultsCard
          // biome-ignore lint/suspicious/noArrayIndexKey: foods are identified by their position
          key={resultIndex}
          deviceId={deviceId}
          resultIndex={resultIndex}
          donenessOptions={content.donenessOptions}
          multiPresetResults={multiPresetResults}
          presetsSelectionActions={presetsSelectionActions}
          nodes={nodes}
          hasError={hasFailed}
          isStarting={isStartingCook}
          estimatedTime={getEstimatedTime(food)}
          handleOpenSettingsEdit={content.handleOpenSettingsEdit}
        />
      ))}
    </View>
  );
  // Called here and not inside the conditional markup because it uses hooks. Its state belongs to
  // this component, so it outlives the card while the other segment is open.
  const preparation = usePreparation(multiPresetResults);
  // With two foods and segment 1, only the overview is shown. If one of two foods is removed,
  // `hasMany` turns false and both values are true whatever `segment` holds, so no content becomes
  // unreachable when the segment control disappears.
  const showsFoods = !hasMany || segment === 0;
  const showsOverview = !hasMany || segment === 1;

  return (
    <View style={commonStyles.flex1}>
      {hasMany && (
        <View style={styles.segments}>
          <SegmentedControls
            options={[t('cookSessions'), t('cookingOverview')]}
            selectedIndex={segment}
            selectedColor="textPrimary"
            selectedTextColor="textTertiary"
            onChange={(next) => {
              // Both segments share one scroll view. Without the jump to the top, the new segment
              // would open at the offset where the user left the other one.
              setSegment(next);
              page.current?.scrollTo({ y: 0, animated: false });
            }}
          />
        </View>
      )}
      <ScrollView ref={page} contentContainerStyle={styles.body} showsVerticalScrollIndicator={false}>
        <View>
          <SetupCookConnectivity deviceId={deviceId} probeAddresses={probeAddresses} style={styles.message} />
          {showsFoods && (
            <View>
              <Failure
                isOpen={allSessionsFailed}
                title={t('allSessionsFailedTitle')}
                body={t('allSessionsFailedBody')}
              />
              <Failure
                isOpen={someSessionFailed}
                title={t('failedToStartTitle', { count: multiPresetResults.length })}
                body={t('failedToStartBody')}
              />
            </View>
          )}
        </View>
        {showsFoods && cards}
        {showsOverview && preparation}
        {showsOverview && <CookingOverviewSteps steps={content.overviewSteps} />}
      </ScrollView>
      <StartFooter
        deviceId={deviceId}
        foods={multiPresetResults}
        probeAddresses={probeAddresses}
        estimatedTime={multiPresetResults[0] && getEstimatedTime(multiPresetResults[0])}
        isDisabled={content.isButtonDisabled}
        starter={starter}
      />
    </View>
  );
}

/**
 * The caller keeps this mounted and only changes `isOpen`, so that `CollapsibleView` sees the
 * message open and close.
 */
function Failure({ isOpen, title, body }: { isOpen: boolean; title: string; body: string }) {
  const styles = useStyles();
  return (
    <CollapsibleView isOpen={isOpen}>
      <View style={styles.message}>
        <Alert variant="warning" bodyVariant="subheadline" title={title} body={body} />
      </View>
    </CollapsibleView>
  );
}

/** Shows the preparation steps of one food for all foods. The current step is kept while they are hidden. */
function usePreparation(multiPresetResults: readonly MultiPresetResult[]) {
  const { themeType } = useThemeType();
  // Counted from 0 and not reset when the food changes; the value is limited only when it is
  // rendered. With `step` 4 and three steps left, the card shows index 2, and if five steps
  // return, it shows index 4 again.
  const [step, setStep] = useState(0);
  const [isCollapsed, setCollapsed] = useState(false);
  const food = getPresetResultsForSteps(multiPresetResults);
  // Steps are worked out again only if another food object is picked or the theme changes. Without
  // a food the list is empty and nothing is rendered.
  const steps = useMemo(
    () => (food ? getCookingPrepSteps({ multiPresetResult: food, theme: themeType }) : []),
    [food, themeType],
  );
  const changeStep = useStableCallback((next: number) => {
    setStep(next);
    logClick(SCREENS.PRESETS, {
      feature_code: 'times_temps',
      component_name: 'preset_cooking_instructions',
      component_content: getThermometerResults(food?.resultNode).name ?? '',
      component_index: next,
      extra_attributes: { preset_path: food?.resultNode?.path ?? '' },
    });
  });
  // Must stay below the hooks. Returning earlier would change the number of hooks between renders
  // when a food gains or loses its steps.
  if (steps.length === 0) return null;
  return (
    <CookingPrepCard
      steps={steps}
      // If the doneness has changed, there may be fewer steps than before.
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
}));

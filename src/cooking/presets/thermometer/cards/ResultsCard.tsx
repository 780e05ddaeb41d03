/*
 * Puts together the card of one food: its probe, its doneness or target temperature, and the
 * remaining settings. The card holds no state; `useResultsCard` supplies the functions that change
 * the food, `useAssignProbe` the one that opens the choice of a probe, and the card hands them to
 * its children. A change runs through `presetsSelectionActions` and comes back as a new
 * `multiPresetResults`. The food is known only by its position, so `resultIndex` must belong to
 * the same list.
 */
import { useMemo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { Tag } from '@/ui/design/controls/Tag';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { MultiPresetResult } from '../../multiPresets';
import { getThermometerResults } from '../../presetResults';
import type { PresetsSelectionActions } from '../../selection';
import { getSelectedNodesFromResultPath } from '../../treePaths';
import { useAssignProbe } from '../../useAssignProbe';
import { Doneness } from './Doneness';
import { ProbeStatusCard } from './ProbeStatusCard';
import { Settings } from './Settings';
import { TargetTemp } from './TargetTemp';
import { useResultsCard } from './useResultsCard';

interface Props {
  /** Id of the hub. */
  deviceId: string;
  /** Index of the food. */
  resultIndex: number;
  donenessOptions: readonly CalculatorAppTree[];
  multiPresetResults: readonly MultiPresetResult[];
  presetsSelectionActions: PresetsSelectionActions;
  /** Nodes of the preset tree, keyed by path. */
  nodes: CalculatorNodes;
  /** Whether the last attempt to start the cook has failed. */
  hasError: boolean;
  /**
   * Handed on to the probe card, which otherwise would show this food's own probe as taken once
   * the cook begins.
   */
  isStarting: boolean;
  /** Estimated cooking time in seconds. Undefined if the settings were changed. */
  estimatedTime: number | undefined;
  /**
   * Receives the function that opens a dialog. The children pass their opener to it instead of
   * calling it themselves.
   */
  handleOpenSettingsEdit: (openSettings: () => void) => void;
}

/** Shows one food of the preset, with its probe and the settings of its cook. Several foods can be cooked at once. */
export function ResultsCard({
  deviceId,
  resultIndex,
  donenessOptions,
  multiPresetResults,
  presetsSelectionActions,
  nodes,
  hasError,
  isStarting,
  estimatedTime,
  handleOpenSettingsEdit,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const styles = useStyles({ hasError });
  // For an index outside the list, each field is undefined and the card falls back to its
  // defaults.
  const food = multiPresetResults[resultIndex] ?? {};
  const { probe, probeNickname, resultNode, donenessNode, additionalSettings } = food;
  const results = getThermometerResults(resultNode);
  // A target of 0 stands for none; `useResultsCard` reads a missing target in the same way.
  const { target_temp: targetTemp = 0 } = results.cook_settings;
  const hasMany = multiPresetResults.length > 1;
  // The number starts at 1, so the food at index 1 is shown as number 2. This tells two foods of
  // the same name apart, both in the tag and in the doneness dialog.
  const foodTitle = hasMany
    ? t('foodNumber', { foodName: results.name ?? '', number: resultIndex + 1 })
    : undefined;

  const card = useResultsCard({ multiPresetResults, resultIndex, presetsSelectionActions });
  // Needs `card` from the line above, since the chosen probe is stored through `card.selectProbe`.
  // The food number passed here starts at 1, whereas the updates use the index from 0.
  const { openSelectProbe } = useAssignProbe({
    deviceId,
    currentResults: results,
    currentFoodNumber: resultIndex + 1,
    multiPresetResults,
    selectedProbe: probe && { probe, nickname: probeNickname },
    howMany: multiPresetResults.length,
    updateMultiPresetResult: presetsSelectionActions.updateMultiPresetResult,
    selectProbe: card.selectProbe,
  });
  const path = resultNode?.path ?? '';
  // Worked out from this food's own path, because foods may differ in doneness and so in the
  // choices that led to them. Entries without a node are dropped: A, undefined, B becomes A, B.
  // The memo also matters to the probe card, whose favourite button is memoized on this array and
  // would be rebuilt on every render otherwise.
  const selectedNodes = useMemo(
    () => getSelectedNodesFromResultPath(path, nodes).flatMap((node) => node ?? []),
    [path, nodes],
  );
  // Used by both branches below, since choosing another doneness also brings another target
  // temperature with its preset.
  const applyAllText = card.getApplyAllText('target_temp');

  // A food with a doneness gets its target by switching to another preset, while a food without
  // one has the number edited directly. The tags need several foods and a time other than 0; for a
  // single food, the page gives the time to the footer instead.
  return (
    <View style={styles.card}>
      <ProbeStatusCard
        probe={probe}
        probeNickname={probeNickname}
        hasSaveFavorite={hasMany}
        isStarting={isStarting}
        deviceId={deviceId}
        resultNode={resultNode}
        selectedNodes={selectedNodes}
        onPress={() => openSelectProbe('preset_results')}
      />
      {hasMany && (
        <View style={styles.tags}>
          <Tag title={foodTitle} hasBorder={true} />
          {estimatedTime ? (
            <Tag title={t('estTime', { time: estimatedTime })} leftIcon={{ name: 'time' }} hasBorder={true} />
          ) : null}
        </View>
      )}
      {donenessNode ? (
        <Doneness
          donenessOptions={donenessOptions}
          nodes={nodes}
          presetsSelectionActions={presetsSelectionActions}
          multiPresetResults={multiPresetResults}
          resultIndex={resultIndex}
          targetTemp={targetTemp}
          presetName={foodTitle}
          applyAllText={applyAllText}
          onRemoveSession={card.openRemoveSessionPortal}
        />
      ) : (
        <TargetTemp
          targetTemp={targetTemp}
          applyAllText={applyAllText}
          hasRemoveOption={hasMany}
          updateSettings={card.updateSettings}
          handleOpenSettingsEdit={handleOpenSettingsEdit}
          onRemoveSession={card.openRemoveSessionPortal}
        />
      )}
      <Settings
        cookSettings={results.cook_settings}
        ambientAlerts={additionalSettings?.ambientAlerts}
        getApplyAllText={card.getApplyAllText}
        updateSettings={card.updateSettings}
        handleChangeAmbientTemp={card.handleChangeAmbientTemp}
        handleOpenSettingsEdit={handleOpenSettingsEdit}
      />
    </View>
  );
}

/**
 * The border has width 1 after a failed start and 0 otherwise, so the same style serves both
 * states.
 */
const useStyles = makeStyles(({ colors, spacing }, { hasError }: { hasError: boolean }) => ({
  card: {
    gap: spacing.s,
    padding: spacing.s,
    paddingBottom: 0,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
    ...border(hasError ? 1 : 0, 'solid', colors.borderDestructivePrimary),
  },
  tags: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: spacing.s },
}));

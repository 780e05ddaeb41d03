/*
 * Renders the doneness of one food as a pressable block with its image, name and target
 * temperature. A press opens a dialog, which reports the choice as an index into
 * `donenessOptions`; `select` looks up the preset that belongs to it and stores both for this food
 * or for all. Nothing is kept locally, so the new doneness appears once the changed foods come
 * back as props.
 */
import { newResizedImageUrl } from '@/cloud/graphql/media/images';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { MultiPresetResult } from '../../multiPresets';
import type { PresetsSelectionActions } from '../../selection';

interface Props {
  donenessOptions: readonly CalculatorAppTree[];
  /** Nodes of the preset tree, keyed by path. */
  nodes: CalculatorNodes;
  presetsSelectionActions: PresetsSelectionActions;
  multiPresetResults: readonly MultiPresetResult[];
  /**
   * Position of the food in `multiPresetResults`, used both to read it and to say which food an
   * update is for.
   */
  resultIndex: number;
  /** In °F. */
  targetTemp: number;
  /** Name that distinguishes the food from the others. Undefined if there is only one. */
  presetName: string | undefined;
  applyAllText: string | undefined;
  /** Called when the user removes the food. `modalID` is the id of the dialog to close. */
  onRemoveSession: (modalID: string) => void;
}

/** Shows the doneness of a food. A press lets the user change it. */
export function Doneness({
  donenessOptions,
  nodes,
  presetsSelectionActions,
  multiPresetResults,
  resultIndex,
  targetTemp,
  presetName,
  applyAllText,
  onRemoveSession,
}: Props) {
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles();
  // The empty fallback covers an index outside the list: the block then renders without image and
  // name instead of throwing.
  const { path, name, data } = multiPresetResults[resultIndex]?.donenessNode ?? {};

  function select(index: number, isForAll: boolean) {
    const donenessNode = donenessOptions[index];
    // The first child of a doneness node is the key of its preset in `nodes`. If the lookup finds
    // no node, the choice is dropped and the food keeps its preset.
    const resultNode = nodes[donenessNode?.children?.[0] ?? ''];
    if (!resultNode) return;
    // Both nodes go into one update. The name comes from the doneness node and the temperature
    // from the result node, so storing only one would show a pair that doesn't match.
    const changes = { donenessNode, resultNode };
    if (!isForAll) return presetsSelectionActions.updateMultiPresetResult(resultIndex, changes);
    // Only the two nodes are replaced. Foods with the probes A and B both get the new doneness and
    // keep their own probes.
    presetsSelectionActions.setMultiPresetResults(
      multiPresetResults.map((result) => ({ ...result, ...changes })),
    );
  }
  function open() {
    const { modalID } = modalPortal.show('SelectDonenessModal', {
      donenessOptions: [...donenessOptions],
      initialSelectedIndex: donenessOptions.findIndex((option) => option.path === path),
      subtitle: presetName,
      hasRemoveOption: multiPresetResults.length > 1,
      applyAllText,
      onSelectDoneness: select,
      // `modalID` is assigned only when `show` returns. Reading it inside a callback works because
      // the callback runs later, on a press; passing the value directly would fail.
      onRemoveSession: () => onRemoveSession(modalID),
    });
  }

  return (
    <PressableOpacity onPress={open} style={styles.doneness}>
      {data?.image ? (
        <StyledImage
          source={{ uri: newResizedImageUrl({ imageUrl: data.image }) }}
          resizeMode="contain"
          style={styles.image}
        />
      ) : null}
      <Typography variant="title3" color="textSecondary" textAlign="center">
        {name}
      </Typography>
      <Typography variant="largeTitle" mode="medium">
        {`${toDisplayValue(targetTemp)}°`}
      </Typography>
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  doneness: { alignItems: 'center', gap: spacing.xs, paddingVertical: spacing.s },
  image: { width: '100%', height: 74 },
}));

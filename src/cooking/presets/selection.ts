import type { CalculatorAppTree } from '@/state/calculator/types';
import type { MultiPresetResult } from './multiPresets';

/** What somebody has picked on the way through a preset tree. */
export interface PresetsSelectionState {
  /** How many foods are cooked at once, each with a probe of its own. */
  howMany: number;
  /** The food that waits for that number. */
  highlightedPresetPath?: string;
  /** In the order of the foods. */
  multiPresetResults: readonly MultiPresetResult[];
}

export interface PresetsSelectionActions {
  setHowMany: (howMany: number) => void;
  /** Of a search hit. */
  handleSelectSearchResults: (hit: Pick<CalculatorAppTree, 'path' | 'name'>) => void;
  /** Takes whatever was pressed, and asks first where something is to be said or asked. */
  handleSelectPreset: (path: string) => void;
  handleSelectNode: (path: string) => void;
  handleUnselectNode: (path: string) => void;
  addMultiPresetResult: (result: MultiPresetResult) => void;
  /**
   * Gives all foods the same preset. The first one keeps the probe that was chosen for it by hand, if any; the others get
   * those that are free.
   */
  assignAllPresetResults: (
    resultNode: CalculatorAppTree | undefined,
    donenessNode?: CalculatorAppTree,
    chosen?: Pick<MultiPresetResult, 'probe' | 'probeNickname'>,
  ) => void;
  updateMultiPresetResult: (index: number, changes: Partial<MultiPresetResult>) => void;
  setMultiPresetResults: (results: readonly MultiPresetResult[]) => void;
}

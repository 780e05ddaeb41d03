import type { CalculatorAppTree } from '@/state/calculator/types';
import type { MultiPresetResult } from './multiPresets';

/** What the user has chosen on the way through a preset tree. */
export interface PresetsSelectionState {
  /** Number of foods to cook at the same time, each with its own probe. */
  howMany: number;
  /** Path of the food for which the app is currently asking how many to cook. */
  highlightedPresetPath?: string;
  /** One entry for each food that is set up. */
  multiPresetResults: readonly MultiPresetResult[];
}

export interface PresetsSelectionActions {
  setHowMany: (howMany: number) => void;
  handleSelectSearchResults: (hit: Pick<CalculatorAppTree, 'path' | 'name'>) => void;
  /** Handles a press on any choice. If necessary, first shows information or asks how many foods to cook. */
  handleSelectPreset: (path: string) => void;
  handleSelectNode: (path: string) => void;
  handleUnselectNode: (path: string) => void;
  addMultiPresetResult: (result: MultiPresetResult) => void;
  /**
   * Gives all foods the same preset. The first food keeps the probe that the user has chosen for it, the others get
   * free ones.
   */
  assignAllPresetResults: (
    resultNode: CalculatorAppTree | undefined,
    donenessNode?: CalculatorAppTree,
    chosen?: Pick<MultiPresetResult, 'probe' | 'probeNickname'>,
  ) => void;
  updateMultiPresetResult: (index: number, changes: Partial<MultiPresetResult>) => void;
  setMultiPresetResults: (results: readonly MultiPresetResult[]) => void;
}

import type { CookingCategory } from '@/base/catalogue/cookingCategory';
import type { CalculatorAppTree } from '@/state/calculator/types';

/** An earlier cook that can be made again. */
export interface CookAgainEntry {
  result_node_id: string;
  /** The leaf with the preset. */
  result_node: CalculatorAppTree;
  /** The choices that led to it. */
  selected_nodes?: CalculatorAppTree[];
}

export interface PostHistoryPayload {
  modelNumber?: string;
  data: Record<string, unknown>;
  type?: CookingCategory;
  /** An earlier try got no answer, or was forgotten: the entry may be there. */
  isRepeated?: boolean;
}

export interface HistorySliceState {
  /** Why the last deletion failed. */
  error: string | null;
  /** By model number. */
  cookAgainResult: Record<string, CookAgainEntry[]>;
  /** The records that the person has deleted. A list that was asked for before may still bring them. */
  deletedIds: string[];
  /** The entries that the service hasn't taken yet, by the cook's session id. */
  unsent: Record<string, PostHistoryPayload>;
}

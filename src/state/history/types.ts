import type { CookingCategory } from '@/base/catalogue/cookingCategory';
import type { CalculatorAppTree } from '@/state/calculator/types';

/** An earlier cook that can be repeated. */
export interface CookAgainEntry {
  result_node_id: string;
  /** The node of the preset tree that contains the preset. */
  result_node: CalculatorAppTree;
  /** The nodes that the user chose on the way to the preset. */
  selected_nodes?: CalculatorAppTree[];
}

export interface PostHistoryPayload {
  modelNumber?: string;
  data: Record<string, unknown>;
  type?: CookingCategory;
  /** Whether the service may already have the entry, because an earlier attempt got no response. */
  isRepeated?: boolean;
}

export interface HistorySliceState {
  /** Why the last deletion failed. */
  error: string | null;
  /** Keyed by model number. */
  cookAgainResult: Record<string, CookAgainEntry[]>;
  /**
   * Ids of the records that the user has deleted. Hide them, because a list that was requested earlier may still
   * contain them.
   */
  deletedIds: string[];
  /** Entries that the service hasn't accepted yet, keyed by the cook's session id. */
  unsent: Record<string, PostHistoryPayload>;
}

import type { CookingCategory } from '@/base/catalogue/cookingCategory';
import type { CookingMethod } from '@/base/catalogue/ovenCodes';
import { isRecord } from '@/base/isRecord';
import { systemLog } from '@/base/log';
import type { CookingHistory } from '@/cloud/graphql/documents/cookingHistoryTypes';
import type { HistoryPictureData } from '@/cloud/graphql/media/pictureChoice';
import type { NoNull } from '@/cloud/graphql/useNoNull';
import { removeNulls } from '@/cloud/removeNulls';
import type { OvenCookMethod, OvenCookProbe } from '@/cooking/oven/settings/types';
import type { CookingStateNotification, SessionId } from '@/state/device/cookReports';
import type { ProcessInstructions } from '@/state/process/types';

/**
 * Data of a cook that was saved when it started. Each kind of cook has its own fields. Temperatures are in °F, times in
 * seconds.
 */
export interface HistoryData extends HistoryPictureData {
  name?: string;
  description?: string;
  session_id?: SessionId;
  device_id?: string;
  total_time?: number;
  cooking_time?: number;
  target_temp?: number;

  /** Only for recipes. */
  recipe_id?: string;
  devices?: { name?: string; model_number?: string; category_id?: string }[];
  difficulty_level?: string;
  active_time?: number;
  yield_number?: string | number;
  yield_type?: string;

  /** Only for a thermometer's cooks. */
  probe_address?: string;
  probe_nickname?: string;
  cooking_state_notifications?: CookingStateNotification[];
  session_notifications?: CookingStateNotification[];

  /** Only for a mini oven's cooks. */
  cooking_methods?: (Partial<OvenCookMethod> & { cooking_method?: CookingMethod })[];
  probe?: OvenCookProbe;
  rest_time?: number;

  /** Only for a cooker's cooks, with the codes that the cooker uses. */
  cooking_method?: number;
  delay_time?: number;
  keep_warm?: number | boolean;
  pres_level?: number;
  pres_release?: number;
  temp_level?: number;
  preheat_enabled?: number;

  /** The preset that the cook was started from, as a path in `preset` or as node IDs. */
  preset?: ProcessInstructions['preset'];
  result_node_id?: string;
  selected_node_ids?: string[];
}

/** A past cook, as passed between the screens. */
export interface CookRecord {
  cooking_history_id?: string;
  type?: CookingCategory;
  model_number?: string;
  created_at?: string;
  data: HistoryData;
}

/**
 * Parses the data of a past cook. Returns an empty object if old data is damaged, so that the list can still be shown.
 */
export function readHistoryData(text: string | null | undefined): HistoryData {
  if (!text) return {};
  try {
    const data: unknown = removeNulls(JSON.parse(text), { source: 'a past cook', removesNullMembers: true });
    return isRecord(data) ? data : {};
  } catch (error) {
    systemLog.error('Failed to parse a past cook', error);
    return {};
  }
}

type StoredCook = Partial<NoNull<CookingHistory>>;

export const readCookRecord = ({
  cooking_history_id,
  type,
  model_number,
  created_at,
  data,
}: StoredCook): CookRecord => ({
  cooking_history_id,
  type: type as CookingCategory | undefined,
  model_number,
  created_at,
  data: readHistoryData(data),
});

import { smartCookerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { isRecord } from '@/base/isRecord';
import type { CookingHistoryBody } from '@/cloud/rest/users';
import type { PostHistoryPayload } from '@/state/history/types';

const categories: Readonly<Record<string, number | undefined>> = COOKING_CATEGORY;

/**
 * Returns the history record for a cook that was started. Where the cook's category is found depends on how it was
 * started.
 */
export function makeCookingHistoryBody({
  type,
  modelNumber = '',
  data = {},
}: Partial<PostHistoryPayload>): CookingHistoryBody {
  const { cooking_category, cooking_key, state, ...rest } = data;
  const category =
    type || (cooking_category as number | undefined) || categories[String(rest.type || 'MANUAL')];
  const isCookerCook = category !== COOKING_CATEGORY.GUIDED_COOKING && smartCookerTypes.includes(modelNumber);
  const { notification: _, ...cook } = isCookerCook && isRecord(state) ? state : {};
  return {
    type: category ?? COOKING_CATEGORY.MANUAL,
    model_number: modelNumber,
    cooking_key: cooking_key as string | undefined,
    data: { ...cook, ...rest },
  };
}

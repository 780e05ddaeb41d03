/*
 * Derives the heading of the drawer from the process alone, trying several sources in turn for the
 * title and the picture.
 */
import { useMemo } from 'react';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { createAndResizeImageUrl, resizedImageUrl } from '@/cloud/graphql/media/images';
import { useTranslation } from '@/i18n/useTranslation';
import type { CookProcess } from '@/state/process/types';

const size = '128';

function getPicture({ data, icon, type, coverPhoto }: CookProcess): string | undefined {
  // The icon of the cook's state wins over that of the process. An empty name counts as missing,
  // because of the || operator.
  const fileName = data?.state.icon || icon;
  if (fileName) return createAndResizeImageUrl({ fileName, size });
  const imageUrl = type === COOKING_CATEGORY.GUIDED_COOKING && coverPhoto;
  return imageUrl ? resizedImageUrl({ imageUrl, size }) : undefined;
}

/** Returns the titles and the picture at the top of a running cook's drawer. */
export function useProgressDrawer(process: CookProcess = {}) {
  const { t } = useTranslation('components', { keyPrefix: 'progressDrawer' });
  const { type, recipeName, data, name } = process;
  // A string compares by value, so the memoized image object below stays the same until the
  // address changes.
  const uri = getPicture(process);
  // A guided recipe without a name falls back on the status text, and then on the name of the
  // process.
  const isRecipe = type === COOKING_CATEGORY.GUIDED_COOKING && recipeName;
  const title = isRecipe ? recipeName : data?.statusText || name;
  return {
    title: type === COOKING_CATEGORY.MANUAL ? t('manual') : title,
    subTitle: t('inProgress'),
    image: useMemo(() => (uri ? { uri } : undefined), [uri]),
  };
}

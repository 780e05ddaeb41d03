import type { CategoryRecord, ModelRecord } from '@/state/device/types';
import { NO_CATEGORY_ID } from '@/state/help/types';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import { type CategorySelectionParams, CategorySource } from './topics';

export interface CategoryRow {
  key: string;
  /** Name of an icon, or address of a single-colour picture. */
  icon?: AnyIconName | { uri: string };
  /** Address of a picture with its own colours. */
  picture?: string;
  text: string;
  /** Translation key of a text that distinguishes models with the same name. */
  extraLabel?: 'torvelQuillGen2AdditionalText' | 'torvelQuillGen3AdditionalText';
  deviceCategoryId?: string;
  userGuide?: string;
}

const extraLabels: Readonly<Record<string, CategoryRow['extraLabel']>> = {
  'TV12-1B-HUB': 'torvelQuillGen2AdditionalText',
  'TV12-1C-HUB': 'torvelQuillGen3AdditionalText',
};

const listCategories = (categories: Readonly<Record<string, CategoryRecord>>) =>
  Object.values(categories).flatMap(({ category_id, name, icon }): CategoryRow[] =>
    name
      ? [
          {
            key: category_id,
            icon: icon ? { uri: icon } : undefined,
            text: name,
            deviceCategoryId: category_id,
          },
        ]
      : [],
  );

/** Returns the rows to choose from: categories of appliances, or models with a guide. */
export function listCategoryRows(
  source: CategorySelectionParams['selectCategorySource'],
  catalogue: {
    categories: Readonly<Record<string, CategoryRecord>>;
    models: Readonly<Record<string, ModelRecord>>;
    /** Text of the row for questions that aren't about an appliance. */
    general: string;
  },
): CategoryRow[] {
  const { categories, models, general } = catalogue;
  switch (source) {
    case CategorySource.deviceCategory:
      return listCategories(categories);
    case CategorySource.deviceCategoryWithGeneral:
      return [
        { key: NO_CATEGORY_ID, icon: 'torvel', text: general, deviceCategoryId: NO_CATEGORY_ID },
        ...listCategories(categories),
      ];
    case CategorySource.userGuideDeviceModel:
      return Object.values(models).flatMap(
        ({ model_number, category_id, name, icon, user_guide: userGuide }): CategoryRow[] =>
          name && userGuide
            ? [
                {
                  key: model_number,
                  picture: icon,
                  text: name,
                  extraLabel: extraLabels[model_number],
                  deviceCategoryId: category_id,
                  userGuide,
                },
              ]
            : [],
      );
    default:
      source satisfies undefined;
      return [];
  }
}

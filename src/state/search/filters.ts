/** The head of the group whose tags are the ids of appliance categories. */
export const deviceCategorySearchFilter = { key: 'device_category_id', title: 'Appliance' } as const;

/** The key of the group that tells what the food is cooked in, as "Oven" or "Smoker". */
export const COOK_WITH_SECTION = 'appliances';

/** Key and title of the filter group whose tags are the ids of appliance categories. */
export const deviceCategorySearchFilter = { key: 'device_category_id', title: 'Appliance' } as const;

/** Key of the filter group for the kind of appliance in which the food is cooked, such as "Oven" or "Smoker". */
export const COOK_WITH_SECTION = 'appliances';

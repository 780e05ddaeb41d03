/** Pages of the drawer for setting up a cook. */
export const DrawerTypeEnum = {
  SetCook: 'set_cook',
  TimesTemps: 'times_temps',
  TimesTempsSearch: 'times_temps_search',
  TimesTempsResults: 'times_temps_results',
  BeforeYouBegin: 'before_you_begin',
  ManualSmartCooker: 'manual_smart_cooker',
} as const;
export type DrawerTypeEnum = (typeof DrawerTypeEnum)[keyof typeof DrawerTypeEnum];

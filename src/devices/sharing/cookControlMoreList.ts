/** Rows of the "more" list below the controls of an appliance. */
export const CookControlMoreListEnum = {
  Rename: 'cookControlMoreList.rename',
  Scale: 'cookControlMoreList.scale',
  AmbientSettings: 'cookControlMoreList.ambientSettings',
  FirmwareUpdate: 'cookControlMoreList.firmwareUpdate',
  CookingInstruction: 'cookControlMoreList.cookingInstruction',
  ThermometerRename: 'cookControlMoreList.thermometerRename',
  ProbesRename: 'cookControlMoreList.probesRename',
  Volume: 'cookControlMoreList.volume',
  AddProbes: 'cookControlMoreList.addProbes',
  ProbeConnectivity: 'cookControlMoreList.probeConnectivity',
  Settings: 'cookControlMoreList.settings',
  ShareAppliance: 'cookControlMoreList.shareAppliance',
  LeaveCook: 'cookControlMoreList.leaveCook',
  Language: 'cookControlMoreList.language',
} as const;
/**
 * Union of the object's values, such as 'cookControlMoreList.rename', not of its keys, such as
 * 'Rename'. A new entry extends the union by itself. This depends on `as const` above: without it
 * the values would widen and the type would be plain `string`.
 */
export type CookControlMoreListEnum = (typeof CookControlMoreListEnum)[keyof typeof CookControlMoreListEnum];

/** The words in which the oven's cooks are set. */
export const CookingMethod = {
  AirFry: 'METHOD_AIR_FRY',
  Bake: 'METHOD_BAKE',
  Roast: 'METHOD_ROAST',
  Broil: 'METHOD_BROIL',
  AirBroil: 'METHOD_AIR_BROIL',
  Toast: 'METHOD_TOAST',
  Dehydrate: 'METHOD_DEHYDRATE',
  Proof: 'METHOD_PROOF',
  Reheat: 'METHOD_REHEAT',
  KeepWarm: 'METHOD_KEEP_WARM',
  SlowCook: 'METHOD_SLOW_COOK',
} as const;
export type CookingMethod = (typeof CookingMethod)[keyof typeof CookingMethod];

/** When the light in the oven is on. */
export const CavityLightMode = { Off: 0, On: 1, Auto: 2 } as const;
export type CavityLightMode = (typeof CavityLightMode)[keyof typeof CavityLightMode];

export const FanSpeed = { Off: 0, Low: 1, Med: 2, High: 3 } as const;
export type FanSpeed = (typeof FanSpeed)[keyof typeof FanSpeed];

/** The heat of methods that have no temperature. */
export const TempLevel = { Low: 0, High: 1 } as const;
export type TempLevel = (typeof TempLevel)[keyof typeof TempLevel];

/** How brown the toast gets. People count from 1. */
export const ShadeLevel = { First: 0, Second: 1, Third: 2, Fourth: 3, Fifth: 4 } as const;
export type ShadeLevel = (typeof ShadeLevel)[keyof typeof ShadeLevel];

export const ReheatPresets = {
  FriedFoods: 'FRIED_FOODS',
  BakedDishes: 'BAKED_DISHES',
  BakedGoods: 'BAKED_GOODS',
  RoastedMeats: 'ROASTED_MEATS',
  RoastedVegetables: 'ROASTED_VEGETABLES',
  Pizza: 'PIZZA',
  Sandwiches: 'SANDWICHES',
  CustomReheat: 'CUSTOM_REHEAT',
} as const;
export type ReheatPresets = (typeof ReheatPresets)[keyof typeof ReheatPresets];

/** Texts name the positions by these values. */
export const RackPosition = { Bottom: 'bottom', Middle: 'middle', Top: 'top', NoRack: 'noRack' } as const;
export type RackPosition = (typeof RackPosition)[keyof typeof RackPosition];

/** The lights beside the racks. */
export const LEDState = { Off: 'off', Blink: 'blink' } as const;
export type LEDState = (typeof LEDState)[keyof typeof LEDState];

export const DoorStatus = { OPEN: 'open', CLOSED: 'closed' } as const;

export const RackAccessory = {
  AirFryBasket: 'airFryBasket',
  CrumbTray: 'crumbTray',
  DehydrateRack: 'dehydrateRack',
  EggTray: 'eggTray',
  MiniRoundsTray: 'miniRoundsTray',
  GlideRail: 'glideRail',
  SheetTray: 'sheetTray',
  WireRack: 'wireRack',
} as const;
export type RackAccessory = (typeof RackAccessory)[keyof typeof RackAccessory];

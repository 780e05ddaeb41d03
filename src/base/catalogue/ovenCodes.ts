/**
 * Lists the codes for an oven's cooking methods, settings, racks and door as constant objects.
 * Next to nearly all of them stands a type of the same name, derived from the object's values, so
 * a new entry extends the type as well.
 */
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
/**
 * Covers the values, such as 'METHOD_BAKE', and not the keys, such as 'Bake'.
 */
export type CookingMethod = (typeof CookingMethod)[keyof typeof CookingMethod];

/** Modes of the light in the oven. */
export const CavityLightMode = { Off: 0, On: 1, Auto: 2 } as const;
export type CavityLightMode = (typeof CavityLightMode)[keyof typeof CavityLightMode];

/**
 * Off is 0 and therefore falsy, so test for undefined to find out whether a speed is set.
 */
export const FanSpeed = { Off: 0, Low: 1, Med: 2, High: 3 } as const;
export type FanSpeed = (typeof FanSpeed)[keyof typeof FanSpeed];

/** Heat level of methods without a temperature. */
export const TempLevel = { Low: 0, High: 1 } as const;
/**
 * Low is 0, so the same care is needed here.
 */
export type TempLevel = (typeof TempLevel)[keyof typeof TempLevel];

/** How brown the toast gets. The user sees the levels 1 to 5. */
export const ShadeLevel = { First: 0, Second: 1, Third: 2, Fourth: 3, Fifth: 4 } as const;
/**
 * The stored value is one less than the level shown: Third is 2 and appears as 3.
 */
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

/** Rack positions. The values are also translation keys. */
export const RackPosition = { Bottom: 'bottom', Middle: 'middle', Top: 'top', NoRack: 'noRack' } as const;
/**
 * Includes 'noRack', so a value of this type doesn't have to name a position.
 */
export type RackPosition = (typeof RackPosition)[keyof typeof RackPosition];

/** State of the lights beside the racks. */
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

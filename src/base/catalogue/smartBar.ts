/*
 * Describes the cooker's control bar as plain data: which controls appear for a model and cooking
 * method, in which order, with which icons and choices. Small shared controls are defined first,
 * `legacyLayout` combines them per cooking method, and `SBDeviceData` spreads that layout and
 * replaces or adds the methods that differ. A lookup goes by model, then by method, and gives
 * undefined if either has no entry. Control objects and lists are shared between methods and both
 * tables, so changing one at runtime would change it everywhere.
 */
import type { OlderIconName } from '@/assets/icons/older/iconImages';
import { DEVICE_CATEGORY_NAME } from './appliances';
import { COOKING_METHOD } from './cookerCodes';

/** Controls of the cooker's control bar. The values are also the translation keys of their labels. */
export const SMARTBAR_CONTROLLER = {
  MODE: 'mode',
  PROGRESS: 'progress',
  TEMPERATURE: 'temperature',
  DELAY: 'delay',
  PREHEAT: 'preheat',
  PRESSURE_LEVEL: 'pressureLevel',
  AUTO_RELEASE: 'autoRelease',
  HEAT_LEVEL: 'heatLevel',
  KEEP_WARM: 'keepWarm',
  SCALE: 'scale',
  CHANGE_APPLIANCE_NAME: 'changeApplianceName',
  CHANGE_THERMOMETER_NAME: 'changeThermometerName',
  UPDATE: 'update',
  RENAME_PROBES: 'renameProbes',
  VOLUME: 'volume',
} as const;
/**
 * Union of the values, such as 'keepWarm', not of the keys. It grows by itself when a control is
 * added above.
 */
export type SmartBarControlName = (typeof SMARTBAR_CONTROLLER)[keyof typeof SMARTBAR_CONTROLLER];

/** Controls for the appliance itself, which don't change the cook. */
export type ApplianceControlName = (typeof SMARTBAR_CONTROLLER)[
  | 'SCALE'
  | 'CHANGE_APPLIANCE_NAME'
  | 'CHANGE_THERMOMETER_NAME'
  | 'UPDATE'
  | 'RENAME_PROBES'
  | 'VOLUME'];

/** Values in the control bar. `cookerCodes` has the cooker's numbers for them under the same names. */
export const SEAR_SAUTE_LEVEL = { LOW: 'low', MEDIUM: 'medium', HIGH: 'high', SEAR: 'sear' } as const;
/**
 * Choices for pressure, and for heat when slow cooking. The strings equal those of
 * `SEAR_SAUTE_LEVEL`, so the cooking method is needed to tell which scale a 'low' belongs to.
 */
export const TWO_LEVEL = { LOW: 'low', HIGH: 'high' } as const;
export const ON_OFF_LEVEL = { OFF: 'off', ON: 'on' } as const;

interface SmartBarSwitch {
  name: string;
  icon: OlderIconName;
  color: 'danger' | 'bgMain';
}

export interface SmartBarControl {
  name: SmartBarControlName;
  /**
   * Left out for the controls in `more`.
   */
  icon?: OlderIconName;
  /** Whether the value can also be changed while the cooker runs. */
  isEditable: boolean;
  /**
   * The fixed choices of the control, in display order. Undefined for controls without such a
   * list, for example the delay and the temperature.
   */
  switches?: readonly SmartBarSwitch[];
}

interface SmartBarLayout {
  name: string;
  /** Further controls, in the list that the "more" button opens. */
  more: readonly SmartBarControl[];
  /**
   * A numeric index signature lets the methods' lists stand beside `name` and `more`, which have
   * other types. Undefined is part of the type because a layout may lack a method: `legacyLayout`
   * has no entry for sous vide.
   */
  [cookingMethod: number]: readonly SmartBarControl[] | undefined;
}

const level = (name: string, icon: OlderIconName): SmartBarSwitch => ({ name, icon, color: 'danger' });
/**
 * Uses the lowest and highest of the four level icons, so that "high" looks like the top of the
 * scale. In the sear and sauté list, "high" has the third icon because "sear" is above it.
 */
const twoLevels = [level(TWO_LEVEL.LOW, 'levelx1'), level(TWO_LEVEL.HIGH, 'levelx4')];
/**
 * The type annotation is needed: without it, `icon` and `color` would widen to string and no
 * longer fit `SmartBarSwitch`.
 */
const offAndOn: readonly SmartBarSwitch[] = [
  { name: ON_OFF_LEVEL.OFF, icon: 'off', color: 'bgMain' },
  { name: ON_OFF_LEVEL.ON, icon: 'on', color: 'bgMain' },
];

/**
 * Starts the list of every cooking method. Methods that offer nothing else, such as keep warm, use
 * this very array.
 */
const common: readonly SmartBarControl[] = [
  { name: SMARTBAR_CONTROLLER.MODE, icon: 'smart', isEditable: false },
  { name: SMARTBAR_CONTROLLER.PROGRESS, icon: 'notificationOff', isEditable: true },
];
const delay: SmartBarControl = { name: SMARTBAR_CONTROLLER.DELAY, icon: 'delay', isEditable: true };
const temperature: SmartBarControl = {
  name: SMARTBAR_CONTROLLER.TEMPERATURE,
  icon: 'temperature',
  isEditable: true,
};
/**
 * Offered for pressure cooking, searing, slow cooking and steaming, with the same object each
 * time.
 */
const keepWarm: SmartBarControl = {
  name: SMARTBAR_CONTROLLER.KEEP_WARM,
  icon: 'cookKeepWarm',
  isEditable: true,
  switches: offAndOn,
};
/**
 * A function because the choices depend on the method: four levels for searing, two for slow
 * cooking. Unlike the pressure level, the heat can be changed while the cooker runs.
 */
const heatLevel = (switches: readonly SmartBarSwitch[]): SmartBarControl => ({
  name: SMARTBAR_CONTROLLER.HEAT_LEVEL,
  icon: 'level',
  isEditable: true,
  switches,
});

/** Control bar for cookers that ferment without a temperature setting. */
const legacyLayout: SmartBarLayout = {
  name: DEVICE_CATEGORY_NAME.SC,
  [COOKING_METHOD.PRESSURE]: [
    ...common,
    delay,
    { name: SMARTBAR_CONTROLLER.PRESSURE_LEVEL, icon: 'level', isEditable: false, switches: twoLevels },
    { name: SMARTBAR_CONTROLLER.AUTO_RELEASE, icon: 'release', isEditable: false },
    keepWarm,
  ],
  [COOKING_METHOD.SEAR_SAUTE]: [
    ...common,
    { name: SMARTBAR_CONTROLLER.PREHEAT, icon: 'cookSaute', isEditable: false, switches: offAndOn },
    heatLevel([
      level(SEAR_SAUTE_LEVEL.LOW, 'levelx1'),
      level(SEAR_SAUTE_LEVEL.MEDIUM, 'levelx2'),
      level(SEAR_SAUTE_LEVEL.HIGH, 'levelx3'),
      level(SEAR_SAUTE_LEVEL.SEAR, 'levelx4'),
    ]),
    keepWarm,
  ],
  [COOKING_METHOD.SLOW_COOK]: [...common, delay, heatLevel(twoLevels), keepWarm],
  [COOKING_METHOD.STEAM]: [...common, delay, keepWarm],
  [COOKING_METHOD.KEEP_WARM]: common,
  [COOKING_METHOD.FERMENT]: common,
  [COOKING_METHOD.STERILIZE]: common,
  more: [
    { name: SMARTBAR_CONTROLLER.SCALE, isEditable: false },
    { name: SMARTBAR_CONTROLLER.CHANGE_APPLIANCE_NAME, isEditable: false },
  ],
};

type SmartBarData = Readonly<Record<string, SmartBarLayout | undefined>>;

/** Control bars, keyed by cooker model and then by cooking method. */
export const SBDeviceData: SmartBarData = {
  'TP21-6-WIFI': {
    ...legacyLayout,
    [COOKING_METHOD.FERMENT]: [...common, temperature],
    [COOKING_METHOD.SOUS_VIDE]: [...common, delay, temperature],
    [COOKING_METHOD.STERILIZE]: [...common, delay],
  },
};
/**
 * Has the same model key as `SBDeviceData`, so the table must be chosen before looking up the
 * model. For sterilizing, this one gives only mode and progress, while the other adds a delay.
 */
export const legacySBDeviceData: SmartBarData = { 'TP21-6-WIFI': legacyLayout };

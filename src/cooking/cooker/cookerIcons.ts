/*
 * Maps the cooker's numeric codes for cooking methods and pressure release to icon names, for
 * lookup by the code in a report or setting.
 */
import { COOKING_METHOD, PRESSURE_RELEASE } from '@/base/catalogue/cookerCodes';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

/**
 * The `undefined` in the value type makes callers handle a code that has no icon, since the key
 * can be any number.
 */
type Icons = Readonly<Record<number, AnyIconName | undefined>>;

export const COOKING_METHOD_ICON_MAP: Icons = {
  [COOKING_METHOD.PRESSURE]: 'cookPressure',
  [COOKING_METHOD.SEAR_SAUTE]: 'cookSaute',
  [COOKING_METHOD.STEAM]: 'cookSteam',
  [COOKING_METHOD.SLOW_COOK]: 'cookSlow',
  [COOKING_METHOD.SOUS_VIDE]: 'cookSousVide',
  [COOKING_METHOD.KEEP_WARM]: 'cookKeepWarm',
  [COOKING_METHOD.FERMENT]: 'cookFerment',
  [COOKING_METHOD.STERILIZE]: 'cookSterilize',
};

export const PRESSURE_RELEASE_ICON_MAP: Icons = {
  [PRESSURE_RELEASE.QUICK]: 'releaseQuick',
  [PRESSURE_RELEASE.PULSE]: 'releasePulse',
  [PRESSURE_RELEASE.NATURAL]: 'releaseNatural',
};

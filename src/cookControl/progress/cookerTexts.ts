/*
 * Turns the state that a cooker reports into the texts, icon and colours of its progress display.
 * getCookerTexts combines the parts that follow from the cooker's state, while getCookerTimerText
 * stands apart because its result also depends on the current time. Both take the same data and a
 * translate function, and neither keeps anything between calls. A sear that is linked to a recipe
 * is a special case that runs through the status, the sub-status, the icon and its variant.
 */
import {
  COOKING_METHOD,
  FOUR_LEVEL,
  OPERATING_WARNING,
  PRESSURE_RELEASE,
  OPERATING_STATE as State,
} from '@/base/catalogue/cookerCodes';
import { getTimerSeconds } from '@/base/catalogue/cookerStatus';
import { secondsToTime } from '@/base/time/durations';
import { COOKING_METHOD_ICON_MAP, PRESSURE_RELEASE_ICON_MAP } from '@/cooking/cooker/cookerIcons';
import { formatCookTime } from '@/i18n/formatCookTime';
import type { Translate } from '@/i18n/i18n';
import type { CookerState, DeviceStatus } from '@/state/device/types';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ProgressVariant } from './progressColors';

/**
 * States without an entry, such as COOKING, get the icon of the cooking method in getIcon.
 */
const stateIcons: Readonly<Record<number, AnyIconName | undefined>> = {
  [State.DELAY_START]: 'delay',
  [State.PREHEATING]: 'cookSaute',
  [State.PREHEAT_DONE]: 'cookSaute',
  [State.BUILD_PRESSURE]: 'cookPressure',
  [State.KEEP_WARM]: 'cookKeepWarm',
};

interface CookerData extends Pick<DeviceStatus, 'operating_error' | 'operating_warning'> {
  cook: CookerState;
  /** Whether the cooker is connected. If not, the other values are outdated. */
  isConnected: boolean;
}

export interface CookerProgressTexts {
  /**
   * Undefined if a connected cooker has no operating state yet.
   */
  status: string | undefined;
  subStatus: string;
  icon: AnyIconName | undefined;
  iconVariant: ProgressVariant;
  statusColor: ColorName;
}

type Texts = Translate<'common', 'cookerProgress'>;

/** Whether a cooker is searing for a recipe. It has no timer then, and sears until the recipe continues. */
const isLinkedSear = ({ gc_link, cooking_method }: CookerState) =>
  !!gc_link && cooking_method === COOKING_METHOD.SEAR_SAUTE;

/**
 * Outside of COOKING the text follows the state, and during COOKING it follows the method.
 */
function getStatus({ cook, operating_error }: CookerData, t: Texts): string | undefined {
  const { operating_state: state, cooking_method: method = 0, temp_level, gc_link, flip } = cook;
  if (state === undefined) return undefined;
  if (state !== State.COOKING) {
    // A linked sear keeps its name even in STOP, so this check has to come before the general text
    // of the state.
    if (state === State.STOP && isLinkedSear(cook)) return t('searSaute');
    // The error is only the default value of the state's text, so it appears if the translations
    // have nothing for that state.
    const error = operating_error ? t(`common:operatingError.${operating_error}`) : '';
    return t('operatingState', { context: state, defaultValue: error });
  }
  // The order sets the priority: a linked sear hides the level and the flip, and a high level
  // hides the flip.
  if (method === COOKING_METHOD.SEAR_SAUTE) {
    if (gc_link) return t('searSaute');
    if (temp_level === FOUR_LEVEL.HIGH) return t('searing');
    if (flip) return t('flip');
  }
  // A missing method counts as 0. If a method has no text of its own, a general state text takes
  // its place.
  return t('cookingMethod', { context: method, defaultValue: t('operatingState_4') });
}

function getSubStatus({ cook }: CookerData, t: Texts): string {
  const { state_elapsed_time: elapsed = 0, state_remaining_time: remaining = 0 } = cook;
  // Elapsed and remaining time add up to the total: 600 and 1200 give the text for 1800. It is a
  // function so that only the states that show a total format one.
  const total = () => t('totalTime', { time: formatCookTime(elapsed + remaining) });
  switch (cook.operating_state) {
    case State.DELAY_START:
      return total();
    case State.COOKING:
      // A linked sear has no meaningful total, so it says on or off instead.
      return isLinkedSear(cook) ? t('on') : total();
    case State.STOP:
      return isLinkedSear(cook) ? t('off') : total();
    case State.PREHEATING:
    case State.BUILD_PRESSURE:
      return t('percentage', { percentage: cook.state_progress_percent ?? 0 });
    case State.RELEASE_PRESSURE:
      return t('pressureRelease', { context: cook.pres_release ?? 0 });
    case State.KEEP_WARM:
      return t('keepWarmTotalTime');
    case State.PREHEAT_DONE:
      return t('complete');
    // Also covers a cooker that has not reported a state.
    default:
      return '';
  }
}

function getIcon(cook: CookerState): AnyIconName | undefined {
  const { operating_state: state, cooking_method: method = 0, pres_release = 0 } = cook;
  // During a release the icon depends on the way of releasing, not on the cooking method, so this
  // comes first.
  if (state === State.RELEASE_PRESSURE) return PRESSURE_RELEASE_ICON_MAP[pres_release];
  if (state === State.STOP && isLinkedSear(cook)) return 'cookSauteOff';
  // An undefined state can't be used as an index, so -1 stands in for it. Whenever the state has
  // no icon, the method's icon is used.
  return stateIcons[state ?? -1] ?? COOKING_METHOD_ICON_MAP[Number(method)];
}

function getIconVariant(cook: CookerState): ProgressVariant {
  const { operating_state: state, cooking_method: method = 0 } = cook;
  if (state === State.COOKING && method === COOKING_METHOD.PRESSURE) return 'secondary';
  // For a linked sear this decides before the last line, so only STOP changes its variant.
  if (isLinkedSear(cook)) return state === State.STOP ? 'secondary' : 'tertiary';
  return state === State.RELEASE_PRESSURE ? 'tertiary' : 'primary';
}

/**
 * The icon still shows the last known state while the cooker is disconnected. The other values
 * switch to fixed ones, because the old state may no longer hold.
 */
export const getCookerTexts = (data: CookerData, t: Texts): CookerProgressTexts => ({
  status: data.isConnected ? getStatus(data, t) : t('disconnected'),
  subStatus: data.isConnected ? getSubStatus(data, t) : '',
  icon: getIcon(data.cook),
  iconVariant: data.isConnected ? getIconVariant(data.cook) : 'secondary',
  statusColor: data.isConnected ? 'textPrimary' : 'textDestructionPrimary',
});

const countingStates: readonly (number | undefined)[] = [
  State.DELAY_START,
  State.COOKING,
  State.RELEASE_PRESSURE,
  State.KEEP_WARM,
];

/** Returns the text of the cooker's timer at the time `now` (in ms). Undefined if there is no timer to show. */
export function getCookerTimerText(data: CookerData, now: number, t: Texts): string | undefined {
  const { cook, isConnected, operating_error, operating_warning } = data;
  // PRES_GO_RELEASE is the one warning that leaves the timer visible.
  const isInTrouble =
    !isConnected ||
    !!operating_error ||
    (!!operating_warning && operating_warning !== OPERATING_WARNING.PRES_GO_RELEASE);
  if (isInTrouble || !countingStates.includes(cook.operating_state)) return undefined;
  const isNatural = cook.pres_release === PRESSURE_RELEASE.NATURAL;
  // A natural release shows words instead of a time. As this follows the check for trouble, an
  // error or a lost connection hides the words too.
  if (cook.operating_state === State.RELEASE_PRESSURE && isNatural) return t('naturalRelease');
  const seconds = getTimerSeconds(cook, now);
  // Compared with undefined, because 0 seconds is a valid time that must still be shown.
  return seconds === undefined ? undefined : secondsToTime(seconds);
}

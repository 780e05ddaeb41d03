import { OPERATING_ERROR, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import {
  ApplianceSessionState,
  SessionCookingState,
  SessionProbeStatus,
  StateReason,
} from '@/base/catalogue/ovenStates';
import type { TempUnit } from '@/base/temperatureUnit';
import { formatCavityTemp } from '@/cooking/oven/settings/displayValues';
import type { CookEndingTimerProps } from '@/devices/alerts/drawers/CookEndingTimer';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n, type Translate } from '@/i18n/i18n';
import type { OvenProcess } from '@/state/process/types';
import type { IconName } from '@/ui/design/controls/Icon';
import type { ActiveCook } from './activeCook';

interface CookTextData {
  cook: ActiveCook;
  process: OvenProcess | undefined;
  /** Current temperature of the cook's probe, in °F. */
  internalTemp?: number;
  tempUnit: TempUnit | undefined;
  /** What follows when the remaining time is over, for example "Flip Food". */
  remainingToCopy?: string;
}

type Texts = Translate<'components', 'ovenActiveCook'>;

const { PREHEAT, PREHEAT_DONE, COOKING } = ApplianceSessionState;
const { REST, COOKING_DONE } = SessionCookingState;

/** Collects the values for the texts. Unknown temperatures are empty strings. */
function readTexts({ cook, process, internalTemp, tempUnit }: CookTextData) {
  const session = process?.cookingSessions?.[0] ?? {};
  const format = (temp: number | undefined) => (temp ? formatTemperature({ temp, tempUnit }) : '');
  return {
    session,
    appliance: process?.applianceSession?.state,
    isResting: session.state === REST,
    cavity: format(process?.applianceSession?.cavity_temp),
    targetCavity: formatCavityTemp(cook.currentCookSetting, tempUnit) ?? '',
    probe: cook.isProbeActive ? format(internalTemp) : '',
    probeTarget: cook.isProbeActive ? format(session.settings?.probe?.target_temp) : '',
    /** Status of the probe if the oven warns of it, otherwise 0. */
    probeTrouble: session.operating_warning === OPERATING_WARNING.PROBE_WARNING ? session.probe_status : 0,
  };
}

/** Returns the title of the card. Empty if the card shows the remaining time instead. */
function getTitleText(data: CookTextData, t: Texts): string {
  const { cook } = data;
  const { session, appliance, probeTrouble, ...texts } = readTexts(data);
  const { operating_error: operatingError, operating_warning: operatingWarning, temp_based } = session;
  if (cook.hasError) {
    // Without an error code, the user has ended the cook at the oven. Use the title that only says that the cook has
    // stopped.
    return t('ovenOperatingErrorTitle', { operatingError: operatingError || OPERATING_ERROR.ABORT_ON_NACK });
  }
  if (cook.isLocalAckWarning) return t('ovenLocalAckWarningTitle');
  if (cook.isPaused) {
    return probeTrouble
      ? t('ovenSessionProbeStatusTitle', { probeStatus: probeTrouble })
      : t('ovenOperatingWarningTitle', { operatingWarning });
  }
  if (cook.isWaitingSecondCook) return (temp_based && texts.probe) || t('common:ovenClock', { val: 0 });
  if (texts.isResting) return t('resting');
  if (appliance === PREHEAT) return texts.cavity;
  if (appliance === PREHEAT_DONE) return texts.targetCavity;
  // Without its probe, the oven may not know the remaining time. Show a text then, because a timer at 0:00 would mean
  // that the food is done.
  const isTimeUnknown = appliance === COOKING && !cook.stateRemainingTime;
  if (temp_based && !texts.probe && isTimeUnknown) return t('loadingCookTime');
  return temp_based || session.state === COOKING_DONE ? texts.probe : '';
}

function getTitleType({ cook, process }: CookTextData) {
  if (cook.hasError) return 'error';
  if (!cook.isPaused && !cook.isLocalAckWarning) return 'text';
  const { operating_warning, probe_status } = process?.cookingSessions?.[0] ?? {};
  const isProbeTooHot =
    operating_warning === OPERATING_WARNING.PROBE_WARNING && probe_status === SessionProbeStatus.OVERHEAT;
  return isProbeTooHot ? 'error' : 'warning';
}

export const getActiveCookTitle = (data: CookTextData, t: Texts) =>
  ({ type: getTitleType(data), value: getTitleText(data, t) }) as const;

type Countdown = Pick<CookEndingTimerProps, 'remainingTime' | 'origin'>;

/** Returns an empty string for codes without a description. */
const getOptionalText = (key: string) => (i18n.exists(key) ? i18n.t(key) : '');

function getWarningText({ cook }: CookTextData, { session, probeTrouble }: ReturnType<typeof readTexts>) {
  const { operating_warning: warning, local_ack_timer } = session;
  if (probeTrouble) return getOptionalText(`common:sessionProbeStatusDescription.${probeTrouble}`);
  const isDoors = warning === OPERATING_WARNING.DOOR_OPEN;
  if (!isDoors && warning !== OPERATING_WARNING.IDLE_WARNING) {
    return getOptionalText(`common:operatingWarningDescription.${warning}`);
  }
  return cook.isLocalAckWarning
    ? ({ remainingTime: local_ack_timer, origin: 'localAckWarning' } as const)
    : ({ remainingTime: cook.stateRemainingTime, origin: isDoors ? 'closeDoor' : 'idleWarning' } as const);
}

/**
 * Returns the line below the title: a text, or a countdown until the oven ends the cook. If empty, the card shows the
 * remaining time there.
 */
export function getActiveCookSubtitle(data: CookTextData, t: Texts): string | Countdown {
  const { cook, remainingToCopy: remainingTo } = data;
  const texts = readTexts(data);
  const { operating_error: operatingError, state_reason, temp_based } = texts.session;
  if (operatingError) {
    return state_reason === StateReason.APPLIANCE_TERMINATE_ON_LOCAL_NACK
      ? t('ovenLocalAckWarningDescription')
      : getOptionalText(`common:operatingErrorDescription.${operatingError}`);
  }
  if (cook.isPaused || cook.isLocalAckWarning) return getWarningText(data, texts);
  if (cook.isPreheating && texts.targetCavity) return t('preheatUntil', { preheatTo: texts.targetCavity });
  if (temp_based && texts.probeTarget) return t('targetTemperature', { temperature: texts.probeTarget });
  if (texts.appliance === COOKING || cook.isRemoveFood || cook.isWaitingSecondCook) {
    return remainingTo ? t('remainingTo', { remainingTo }) : t('remaining');
  }
  return '';
}

/** Returns the cook's name and its method. The card shows them alternately in its upper left corner. */
export function getCookAndMethodNames({ cook, process }: CookTextData, t: Texts): string[] {
  const method = cook.currentCookSetting;
  if (!method || process?.cookingSessions?.[0]?.state === REST) return [''];
  const methodText = t('ovenCookingMethod', { cookingMethod: method.cooking_method });
  const { cooking_preset: cookingPreset } = method;
  const name = cookingPreset ? t('ovenReheatPreset', { cookingPreset }) : process?.name;
  return name ? [name, methodText] : [methodText];
}

interface Corner extends CookTextData {
  /** Whether the user can start cooking before the oven is hot. */
  canSkipPreheat: boolean;
  /** Whether the oven has just reached its target temperature. */
  isJustHot: boolean;
}

interface CornerIcon {
  name: IconName;
  hasAnimation?: boolean;
}

/** Returns the text and icon at the card's top right: the oven's temperature, and whether it rises or falls. */
export function getOvenTempLabel(data: Corner, t: Texts): { icon?: CornerIcon; text: string } {
  const { cook, process, canSkipPreheat, isJustHot } = data;
  const { session, isResting, cavity, targetCavity } = readTexts(data);
  const { target_cavity_temp: target, temp_level, shade_level } = cook.currentCookSetting ?? {};
  const cavityTemp = process?.applianceSession?.cavity_temp;
  const isTargetShown = !!(session.show_target_cavity_temp ?? true);

  function getIcon(): CornerIcon | undefined {
    if (isJustHot) return { name: 'checkMark' };
    const isApproachingTarget = !isTargetShown && !cook.isPreheating && !isResting;
    if (isApproachingTarget && target && cavityTemp && cavityTemp !== target) {
      return { name: cavityTemp > target ? 'arrowDown' : 'arrowUp', hasAnimation: true };
    }
    return cook.isProbeActive && !isResting ? { name: 'miniOven' } : undefined;
  }
  function getText() {
    if (canSkipPreheat) return t('skipPreheat');
    if (isResting) return '';
    if (temp_level !== undefined) return t(`common:tempLevel.${temp_level as 0 | 1}`);
    if (shade_level !== undefined) return t('common:ovenProgress.shade', { shadeLevel: shade_level + 1 });
    return isTargetShown ? targetCavity : cavity;
  }
  return { icon: getIcon(), text: getText() };
}

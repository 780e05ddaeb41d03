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
import type { CookProcess } from '@/state/process/types';
import type { IconName } from '@/ui/design/controls/Icon';
import type { ActiveCook } from './activeCook';

interface Facts {
  cook: ActiveCook;
  process: CookProcess | undefined;
  /** What the cook's probe measures now. */
  internalTemp?: number;
  tempUnit: TempUnit | undefined;
  /** What the running time leads to. */
  remainingToCopy?: string;
}

type Texts = Translate<'components', 'ovenActiveCook'>;

const { PREHEAT, PREHEAT_DONE, COOKING } = ApplianceSessionState;
const { REST, COOKING_DONE } = SessionCookingState;

/** The texts of a temperature are empty where there is none. */
function readTexts({ cook, process, internalTemp, tempUnit }: Facts) {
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
    /** What the matter is with the probe that the oven warns of. */
    probeTrouble: session.operating_warning === OPERATING_WARNING.PROBE_WARNING ? session.probe_status : 0,
  };
}

/** The large words of the card; none where the running time stands. */
function getTitleText(facts: Facts, t: Texts): string {
  const { cook } = facts;
  const { session, appliance, probeTrouble, ...texts } = readTexts(facts);
  const { operating_error: operatingError, operating_warning: operatingWarning, temp_based } = session;
  if (cook.hasError) {
    // Somebody has ended it at the oven, which is no error.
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
  // Without its probe the oven may not know how long the food takes. That isn't done, as a clock at its end would say.
  const isTimeUnknown = appliance === COOKING && !cook.stateRemainingTime;
  if (temp_based && !texts.probe && isTimeUnknown) return t('loadingCookTime');
  return temp_based || session.state === COOKING_DONE ? texts.probe : '';
}

function getTitleType({ cook, process }: Facts) {
  if (cook.hasError) return 'error';
  if (!cook.isPaused && !cook.isLocalAckWarning) return 'text';
  const { operating_warning, probe_status } = process?.cookingSessions?.[0] ?? {};
  const isProbeTooHot =
    operating_warning === OPERATING_WARNING.PROBE_WARNING && probe_status === SessionProbeStatus.OVERHEAT;
  return isProbeTooHot ? 'error' : 'warning';
}

export const getActiveCookTitle = (facts: Facts, t: Texts) =>
  ({ type: getTitleType(facts), value: getTitleText(facts, t) }) as const;

type Countdown = Pick<CookEndingTimerProps, 'remainingTime' | 'origin'>;

/** Codes without a description of their own have none. */
const findText = (key: string) => (i18n.exists(key) ? i18n.t(key) : '');

function getWarningText({ cook }: Facts, { session, probeTrouble }: ReturnType<typeof readTexts>) {
  const { operating_warning: warning, local_ack_timer } = session;
  if (probeTrouble) return findText(`common:sessionProbeStatusDescription.${probeTrouble}`);
  const isDoors = warning === OPERATING_WARNING.DOOR_OPEN;
  if (!isDoors && warning !== OPERATING_WARNING.IDLE_WARNING) {
    return findText(`common:operatingWarningDescription.${warning}`);
  }
  return cook.isLocalAckWarning
    ? ({ remainingTime: local_ack_timer, origin: 'localAckWarning' } as const)
    : ({ remainingTime: cook.stateRemainingTime, origin: isDoors ? 'closeDoor' : 'idleWarning' } as const);
}

/** The line under the title: a text, or when the oven ends the cook. Where it is empty the running time stands. */
export function getActiveCookSubtitle(facts: Facts, t: Texts): string | Countdown {
  const { cook, remainingToCopy: remainingTo } = facts;
  const texts = readTexts(facts);
  const { operating_error: operatingError, state_reason, temp_based } = texts.session;
  if (operatingError) {
    return state_reason === StateReason.APPLIANCE_TERMINATE_ON_LOCAL_NACK
      ? t('ovenLocalAckWarningDescription')
      : findText(`common:operatingErrorDescription.${operatingError}`);
  }
  if (cook.isPaused || cook.isLocalAckWarning) return getWarningText(facts, texts);
  if (cook.isPreheating && texts.targetCavity) return t('preheatUntil', { preheatTo: texts.targetCavity });
  if (temp_based && texts.probeTarget) return t('targetTemperature', { temperature: texts.probeTarget });
  if (texts.appliance === COOKING || cook.isRemoveFood || cook.isWaitingSecondCook) {
    return remainingTo ? t('remainingTo', { remainingTo }) : t('remaining');
  }
  return '';
}

/** What the card says in turn of the cook. */
export function getLeftCopy({ cook, process }: Facts, t: Texts): string[] {
  const method = cook.currentCookSetting;
  if (!method || process?.cookingSessions?.[0]?.state === REST) return [''];
  const doing = t('ovenCookingMethod', { cookingMethod: method.cooking_method });
  const { cooking_preset: cookingPreset } = method;
  const name = cookingPreset ? t('ovenReheatPreset', { cookingPreset }) : process?.name;
  return name ? [name, doing] : [doing];
}

interface Corner extends Facts {
  /** The user can let the oven cook before it is hot. */
  canSkipPreheat: boolean;
  /** The oven has just become as hot as it should. */
  isJustHot: boolean;
}

interface CornerIcon {
  name: IconName;
  hasAnimation?: boolean;
}

/** What stands at the top right: how hot the oven is, and where that goes. */
export function getCorner(facts: Corner, t: Texts): { icon?: CornerIcon; text: string } {
  const { cook, process, canSkipPreheat, isJustHot } = facts;
  const { session, isResting, cavity, targetCavity } = readTexts(facts);
  const { target_cavity_temp: target, temp_level, shade_level } = cook.currentCookSetting ?? {};
  const cavityTemp = process?.applianceSession?.cavity_temp;
  const isTargetShown = !!(session.show_target_cavity_temp ?? true);

  function getIcon(): CornerIcon | undefined {
    if (isJustHot) return { name: 'checkMark' };
    const isOnItsWay = !isTargetShown && !cook.isPreheating && !isResting;
    if (isOnItsWay && target && cavityTemp && cavityTemp !== target) {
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

/*
 * Builds the cooker's banner from its reported state and what the app knows about the connection.
 * Problems come first: getTrouble returns the first one, and the cook's phase is then not looked
 * at. Without a problem, getWorkStatus maps the operating state to icon and texts, and leaves the
 * texts of the cooking phase to getCookingStatusString. A warning can still replace the title
 * during a start delay. The functions share no state, so the result depends only on the input and
 * the translations.
 */
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import {
  COOKING_METHOD,
  FOUR_LEVEL,
  PRESSURE_RELEASE,
  OPERATING_STATE as State,
} from '@/base/catalogue/cookerCodes';
import { deviceHasError, getCookerWarning } from '@/base/catalogue/cookerStatus';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
import { i18n } from '@/i18n/i18n';
import type { CookerState } from '@/state/device/types';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import { getConnectingStatus, getConnectionStatus } from './connectionStatus';
import type { StatusBannerContent, StatusInput } from './statusBannerContent';

/** Time in ms for which the advice at the end of a sous vide is shown. */
const ADVICE_MS = 8000;

/**
 * Returns a banner for every input, unlike getConnectionStatus. An operating state without a case
 * of its own gives one with empty texts.
 */
export function getCookerStatus(input: StatusInput): StatusBannerContent {
  const { state } = input.device;
  const trouble = getTrouble(input);
  if (trouble) return trouble;
  // Show "connecting" for a cooker that is online but hasn't reported yet, because it may be cooking.
  if (state?.operating_state === undefined) return getConnectingStatus(SMART_COOKER_CATEGORY);
  const work = getWorkStatus(state, input);
  // During a start delay, show the warning: the cooker keeps counting, but couldn't start with its lid open.
  const warning = getCookerWarning(input.device);
  // Only the title changes; the icon and the subtitle about the delay stay. In other operating
  // states this warning leaves the banner as it is.
  return warning && state.operating_state === State.DELAY_START
    ? { ...work, title: i18n.t(`common:legacyGlobalError.ow_${warning}.title`) }
    : work;
}

/** Returns the first problem that prevents cooking, if there is one. */
function getTrouble(input: StatusInput): StatusBannerContent | undefined {
  const t = i18n.bind('components', 'applianceStatus');
  const kind = { shortCode: getShortCode(SMART_COOKER_CATEGORY), ...getNamedVariantValues(input.name) };
  const { state, status, is_wifi_connected } = input.device;
  // Time drift is checked before the connection, so it hides even a running firmware update.
  if (input.hasTimeDrift) {
    return {
      icon: 'infoSquare',
      title: t('cloudConnectionFailed'),
      subtitle: t('cloudConnectionFailedDescription'),
    };
  }
  const connectionStatus = getConnectionStatus(input, SMART_COOKER_CATEGORY);
  if (connectionStatus) return connectionStatus;
  // This is the cooker's own flag, checked once the app's side of the connection has no problem. A
  // device without the flag counts as not connected.
  if (!is_wifi_connected) {
    return { icon: 'wifi3', title: t('reconnect', kind), subtitle: t('reconnectDescription') };
  }
  // A linked cooker returns in either case below, so its errors and warnings aren't looked at
  // here. The recipe is named only if both its name and the connected device's id are known;
  // otherwise the cooker counts as used by another device.
  if (state?.gc_link) {
    const { recipeName, gcConnectedDeviceId } = input;
    if (gcConnectedDeviceId && recipeName) {
      return { icon: 'pausePadded', title: t('inUse'), subtitle: t('inUseDescription', { recipeName }) };
    }
    return {
      icon: 'caution',
      title: t('inUseWithAnotherDevice'),
      subtitle: t('inUseWithAnotherDeviceDescription'),
    };
  }
  // A missing status counts as 0, which is falsy. With error 0 and warning 3, the title below
  // therefore comes from the warning; with error 2 and warning 3, it comes from the error.
  const operatingError = status?.operating_error ?? 0;
  const operatingWarning = status?.operating_warning ?? 0;
  if (!deviceHasError({ operatingError, operatingWarning })) return undefined;
  return {
    icon: input.showEndCook ? 'pausePadded' : undefined,
    // Show the error first: it ended the cook. The warning may be harmless, such as a request to release the pressure.
    title: operatingError
      ? t('operatingError', { operatingError })
      : t('operatingWarning', { operatingWarning }),
    subtitle: t('applianceStopped', kind),
  };
}

/** Returns the status of the cooker's current phase. */
function getWorkStatus(cook: CookerState, { showEndCook, name }: StatusInput): StatusBannerContent {
  const t = i18n.bind('components', 'smartCookerStatus');
  const common = i18n.bind('common', 'cookerProgress');
  // The default applies only if the field is undefined. Without a reported release, a pressure
  // cook counts as a quick release and gets no lid text.
  const { pres_release: pressureRelease = PRESSURE_RELEASE.QUICK, post_sear } = cook;
  // The comparisons below are strict, so the method has to be a number: a method that arrives as
  // '5' would match no code. A missing method counts as pressure cooking.
  const cookingMethod = Number(cook.cooking_method ?? COOKING_METHOD.PRESSURE);
  const isNaturalRelease =
    cookingMethod === COOKING_METHOD.PRESSURE && pressureRelease === PRESSURE_RELEASE.NATURAL;
  // Gives two texts after a natural release and a single one otherwise. Keeping warm and a
  // finished cook use it, as the phases in which the lid may be opened.
  const withLid = (text: string) => (isNaturalRelease ? [text, t('safeToOpenLid')] : text);
  const icon: AnyIconName | undefined = showEndCook ? 'pausePadded' : undefined;

  switch (cook.operating_state) {
    case State.STANDBY:
    case State.PENDING_COOKING:
      return {
        icon: 'playPadded',
        title: t('standBy'),
        subtitle: t('standByDescription', getNamedVariantValues(name)),
      };
    case State.DELAY_START:
      return { icon, title: t('delayCook'), subtitle: t('delayCookDescription', { cookingMethod }) };
    case State.PREHEATING:
      return { icon, title: t('preheating'), subtitle: describePreheating(cookingMethod) };
    case State.BUILD_PRESSURE:
      return { icon, title: t('buildingPressure'), subtitle: t('buildingPressureDescription') };
    case State.COOKING: {
      // Title and subtitle come from the helper and are spread next to the icon. Level and flip
      // make a difference only when searing.
      const { temp_level: tempLevel, flip } = cook;
      return { icon, ...getCookingStatusString({ cookingMethod, tempLevel, flip }) };
    }
    case State.RELEASE_PRESSURE: {
      const subtitle = t('pressureReleaseDescription', { pressureRelease });
      return { icon, title: t('pressureRelease'), subtitle };
    }
    // Keeping warm has the same texts for all cooking methods.
    case State.KEEP_WARM:
      return {
        icon,
        title: common('cookingMethod_15'),
        subtitle: withLid(common('cookingMethodDescription_15')),
      };
    case State.STOP:
      return { icon, title: t('stopped'), subtitle: t('stoppedDescription', getNamedVariantValues(name)) };
    case State.DONE: {
      const done = { icon: 'check', title: t('complete') } as const;
      // Sous vide is the only method with advice after the cook. If post_sear is 0, the user is
      // only told to remove the food. With another value, or none, a second line follows, and the
      // interval of 8000 ms goes along with the two texts.
      if (cookingMethod !== COOKING_METHOD.SOUS_VIDE) return { ...done, subtitle: withLid(t('enjoy')) };
      if (post_sear === 0) return { ...done, subtitle: t('removeFood') };
      const subtitle = [t('removeFood'), t('removeFoodSecondLine')];
      return { ...done, subtitle, subtitleIntervalMs: ADVICE_MS };
    }
    case State.SLEEP:
      return { icon: 'playPadded', title: t('sleep'), subtitle: t('sleepDescription') };
    case State.PREHEAT_DONE:
      return { icon: 'check', title: t('preheatComplete'), subtitle: t('preheatCompleteDescription') };
    // Keeps the banner empty for a code that has no case above, instead of returning undefined to
    // a caller that reads its fields.
    default:
      return { title: '', subtitle: '' };
  }
}

/**
 * Only searing and sous vide have their own preheating texts; any other method falls through to
 * the last line.
 */
function describePreheating(cookingMethod: number): string {
  const t = i18n.bind('components', 'smartCookerStatus');
  if (cookingMethod === COOKING_METHOD.SEAR_SAUTE) return t('sautePreheatDescription');
  if (cookingMethod === COOKING_METHOD.SOUS_VIDE) return t('sousVidePreheatDescription');
  // Steaming preheats by boiling water, so the description of the cook itself already applies.
  return t('cookingMethodDescription', { cookingMethod });
}

/**
 * What the texts of the cooking phase depend on. Both optional fields may be missing, which gives
 * the general texts of the method.
 */
interface Heat {
  /**
   * Compared strictly with the numeric codes, so callers convert it first, as getWorkStatus does.
   */
  cookingMethod: number;
  tempLevel?: number;
  /**
   * Tested for truthiness, so 0, false and undefined all mean that there is nothing to flip.
   */
  flip?: number | boolean;
}

/** Returns what happens to the food, and what the user should do. */
export function getCookingStatusString({ cookingMethod, tempLevel, flip }: Heat) {
  const t = i18n.bind('components', 'smartCookerStatus');
  const common = i18n.bind('common', 'cookerProgress');
  const isSear = cookingMethod === COOKING_METHOD.SEAR_SAUTE;
  // The request to flip wins over the heat level. Searing on high with flip 1 asks to flip; with
  // flip 0 the title is "searing", and on another level it is the general title of the method.
  if (isSear && flip) return { title: common('flip'), subtitle: common('flipDescription') };
  return {
    title:
      isSear && tempLevel === FOUR_LEVEL.HIGH
        ? common('searing')
        : t('cookingMethodTitle', { cookingMethod }),
    subtitle: t('cookingMethodDescription', { cookingMethod }),
  };
}

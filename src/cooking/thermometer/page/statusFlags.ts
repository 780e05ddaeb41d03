/*
 * Decides whether the page's status tag appears and what it looks like. `getStatusFlags` reduces
 * the state of the probe, the connections, the alerts and the temperatures to independent flags,
 * several of which can be set at once. `getStatusAppearance` then picks the text, colours and icon
 * of the first flag in a fixed order. The heat warning has no flag of its own: it is what remains
 * when the tag is shown but no flag is set. Callers must therefore check `shouldShowStatus` first.
 */
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { DerivedCookState } from '@/cooking/thermometer/state/cookState';
import type { AlertConditionStatus, CookingStateNotification } from '@/state/device/cookReports';
import { isAirAlertActive } from '@/state/process/readAlertRules';
import type { IconName } from '@/ui/design/controls/Icon';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ProbeErrorState } from './useProbeErrorState';
import type { WifiWarningState } from './useWifiDisconnectionWarning';

/**
 * In °F. The comparison is strict: 31.9 is below freezing, 32 isn't.
 */
const FREEZING = 32;

/**
 * The statuses tell which alert is running, and the rules tell its category. The two are joined by
 * `notification_id`.
 */
interface SessionAlerts {
  rules: readonly CookingStateNotification[] | undefined;
  statuses: readonly AlertConditionStatus[] | undefined;
}

/** Category of the active alert about the temperature around the food. Undefined if there is none. */
function getRunningCategory({ rules, statuses }: SessionAlerts) {
  // Only the first active alert counts. If no rule has its id, the category is undefined, even if
  // another alert is active too.
  const running = statuses?.find(isAirAlertActive);
  // Without this check, a status without an id would match a rule that has none either.
  if (!running?.notification_id) return undefined;
  return rules?.find((rule) => rule.notification_id === running.notification_id)?.notification_category;
}

interface StatusSources extends SessionAlerts {
  errors: ProbeErrorState;
  cook: Pick<
    DerivedCookState,
    'isProbeDisconnected' | 'isHubDisconnected' | 'isAppDisconnected' | 'isCloudLost' | 'hasTimeDrift'
  >;
  wifi: Pick<
    WifiWarningState,
    'showWarningBanner' | 'isNoInternetWarning' | 'isTimeDriftWarning' | 'isCloudDisconnectedWarning'
  >;
  internalTemp: number | undefined;
  ambientTemp: number | undefined;
  /** Whether the graph or the sensors replace the page's texts. The tag must then name the problem. */
  isPanelOpen: boolean;
  /** Whether it is hot around the food, and the user hasn't dismissed the warning. */
  isHot: boolean;
}

/**
 * A missing reading isn't cold, but a reading of 0 is, so the check is for undefined and not for a
 * falsy value.
 */
const isCold = (temperature: number | undefined) => temperature !== undefined && temperature < FREEZING;

/** Warnings that the tag can show. */
export function getStatusFlags(sources: StatusSources) {
  const { errors, cook, wifi, isPanelOpen } = sources;
  const category = getRunningCategory(sources);
  // While the panel is closed, problems with the connection reach the tag only if
  // `showWarningBanner` is set.
  const isWifiNamed = isPanelOpen || wifi.showWarningBanner;
  const flags = {
    showAppDisconnected: isPanelOpen && cook.isAppDisconnected,
    showHubDisconnected: isPanelOpen && cook.isHubDisconnected,
    isOutOfTime: isPanelOpen && cook.isCloudLost && cook.hasTimeDrift,
    isWithoutCloud: isPanelOpen && cook.isCloudLost && !cook.hasTimeDrift,
    showProbeDisconnected: isPanelOpen && cook.isProbeDisconnected,
    showSensorFail: isPanelOpen && errors.isSensorFail,
    showOverheat: isPanelOpen && errors.isOverheat,
    showInsertionWarning: isPanelOpen ? errors.hasInsertionWarning : errors.showInsertionWarningBanner,
    isAmbientRise: category === Category.AMBIENT_RISE,
    isAmbientDrop: category === Category.AMBIENT_DROP,
    showNoInternet: isWifiNamed && wifi.isNoInternetWarning,
    showTimeDrift: isWifiNamed && wifi.isTimeDriftWarning,
    showCloudDisconnected: isWifiNamed && wifi.isCloudDisconnectedWarning,
    isBelowFreezing: isCold(sources.ambientTemp) || isCold(sources.internalTemp),
  };
  // The probe's own errors suppress the heat warning even when the tag doesn't name them. With
  // `isHot` and `isOverheat` set and the panel closed, no tag appears.
  const isHotAlert = sources.isHot && !errors.isOverheat && !errors.hasInsertionWarning;
  // Each value in `flags` makes the tag appear, so a new flag also needs a row in `statusOrder`.
  // Without one, the tag would show the heat warning for it.
  return { ...flags, shouldShowStatus: isHotAlert || Object.values(flags).some(Boolean) };
}

export type StatusFlags = ReturnType<typeof getStatusFlags>;

interface StatusAppearance {
  text: string;
  color: ColorName;
  background: ColorName;
  icon: IconName;
  /**
   * Set only by the heat warning.
   */
  isIconRight?: boolean;
}

/**
 * `as const` keeps the literal names, which the `satisfies` checks below compare with the allowed
 * colours and icons. Rows that need another icon set it after the spread.
 */
const orange = {
  color: 'textDestructiveSecondary',
  background: 'surfaceDestructiveSecondaryOpacity10',
  icon: 'infoSquare',
} as const;
const red = {
  color: 'textDestructionPrimary',
  background: 'surfaceDestructionOpacity10',
  icon: 'infoSquare',
} as const;
const blue = { color: 'textAccent5', background: 'borderAccent530', icon: 'infoSquare' } as const;

/** The tag shows the first warning that applies. */
const statusOrder = [
  ['showAppDisconnected', { text: 'deviceDisconnected', ...orange }],
  ['showHubDisconnected', { text: 'hubDisconnected', ...orange }],
  ['isOutOfTime', { text: 'timeDriftTitle', ...orange }],
  ['isWithoutCloud', { text: 'cloudDisconnectedTitle', ...orange }],
  ['showProbeDisconnected', { text: 'probeDisconnected', ...orange }],
  ['showSensorFail', { text: 'sensorFail', ...orange }],
  ['showOverheat', { text: 'overheat', ...red }],
  ['showInsertionWarning', { text: 'insertionWarning', ...orange }],
  ['isAmbientRise', { text: 'ambientRise', ...red, icon: 'arrowUp' }],
  ['isAmbientDrop', { text: 'ambientDrop', ...blue, icon: 'arrowDown' }],
  ['showNoInternet', { text: 'noInternetTitle', ...orange }],
  ['showTimeDrift', { text: 'timeDriftTitle', ...orange }],
  ['showCloudDisconnected', { text: 'cloudDisconnectedTitle', ...orange }],
  ['isBelowFreezing', { text: 'belowFreezeWarning', ...blue }],
] as const satisfies readonly (readonly [keyof StatusFlags, StatusAppearance])[];

/**
 * `icon` has to follow the spread, or the icon of `orange` would replace it.
 */
const hotAlert = {
  text: 'hotAlert',
  ...orange,
  icon: 'closeX',
  isIconRight: true,
} as const satisfies StatusAppearance;

/**
 * If `showOverheat` and `isAmbientRise` are both set, the result is the overheat tag, because its
 * row comes first.
 */
export const getStatusAppearance = (flags: StatusFlags) =>
  statusOrder.find(([flag]) => flags[flag])?.[1] ?? hotAlert;

/*
 * Turns the state of a cook into the texts, colors and buttons that its page shows. The
 * presentation chosen by useCookPresentation holds translation keys and the name of a button set.
 * The main hook translates the keys, fills in temperatures and times, and has the set built into
 * buttons with handlers. The navigation button is chosen separately, from what the user may do
 * with the cook. The same cook and wifi objects feed both texts and buttons, so a button always
 * acts on the state that the page describes.
 */
import { NO_READING } from '@/cooking/thermometer/graphs/plot/textHandle';
import type { ThermometerCookState } from '@/cooking/thermometer/state/useThermometerCookState';
import { formatTemperature } from '@/i18n/formatTemperature';
import { toTitle } from '@/i18n/toTitle';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick, logImpression } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import type { ButtonProps } from '@/ui/design/controls/Button';
import type { IconName } from '@/ui/design/controls/Icon';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useThemeType } from '@/ui/design/theme/themeType';
import type { ColorName } from '@/ui/design/tokens/colors';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { LoadingButtonProps } from '@/ui/shared/progress/LoadingButton';
import type { ButtonSet } from './presentation';
import { useCookConnectionDrawer } from './useConnectionStatusDrawer';
import { useCookPresentation } from './useCookPresentation';
import type { WifiWarningState } from './useWifiDisconnectionWarning';

/**
 * The session id may be undefined, but callers must still pass the property.
 */
interface Ids {
  deviceId: string;
  probeAddress: string;
  sessionId: string | undefined;
}

/** Format of a countdown in minutes and seconds, such as "9:30". */
export const COUNTDOWN_FORMAT = {
  largestUnit: 'minute',
  minutesDisplay: 'always',
  secondsDisplay: 'always',
  minutes: 'numeric',
  seconds: '2-digit',
} as const;

/**
 * Kept outside the hook, so that the icon is the same object with each render.
 */
const charging: { name: IconName; color: ColorName } = { name: 'flash', color: 'textAccent' };

/**
 * Texts and buttons for the page of a probe's cook. Each report takes time to process, so call this once per page and
 * pass the result on.
 */
export function useThermometerActiveCook({ deviceId, probeAddress, sessionId }: Ids) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { screenType } = useTheme().deviceInfo;
  const { isLight } = useThemeType();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { cook, wifi, progress, presentation } = useCookPresentation({ deviceId, probeAddress, sessionId });
  // The hooks for the buttons must run with every render, whichever set is shown. That is why this
  // returns a function, which gets the chosen set only at the end.
  const getButtons = useCookButtons({ deviceId, probeAddress, sessionId, cook, wifi });

  const { title, subtitle, headline, isProbeHot, buttons, gradient, backgroundColor } = presentation;
  // Compares with undefined, so a reading of 0 is still formatted and not shown as missing.
  const format = (temp: number | undefined, decimalPlaces?: number) =>
    temp === undefined
      ? NO_READING
      : formatTemperature({ temp, tempUnit, decimalPlaces, shouldShowUnit: false });
  // One decimal place, so 120 °F reads "120.0". The limit in the subtitle is formatted without
  // this argument and reads "135".
  const temperature = format(cook.internalTemp, 1);

  // A title without a key means that there is nothing more urgent to say, so the temperature takes
  // its place. The isTemperature flag below depends on the same key and must stay in step with it.
  function getTitle(): string {
    if (!title.key) return temperature;
    const text = t(title.key, { screenType, notificationCategory: cook.actionNotificationCategory });
    return title.key === 'deviceDisconnected' ? toTitle(text) : text;
  }
  // Stays empty without a key. The time is in seconds: 570 gives "9:30" with the countdown format.
  // A timer that has run past its end, such as -3, counts as 0, and so does a missing one.
  const subtitleText =
    subtitle.key &&
    t(subtitle.key, {
      screenType,
      notificationCategory: cook.stateNotificationCategory,
      temperature: format(cook.internalTempGte),
      time: Math.max(0, cook.timerInSeconds ?? 0),
      ...COUNTDOWN_FORMAT,
    });

  // Without a reading, the title shows the NO_READING text, but the headline is left out. The
  // buttons are undefined if the presentation names no set.
  return {
    cook,
    /** The temperature, unless the user must do or know something. */
    title: { value: getTitle(), color: title.color, variant: title.variant, isTemperature: !title.key },
    subtitle: {
      value: subtitleText,
      remainingTime: subtitle.remainingTime,
      color: subtitle.color,
      variant: subtitle.variant,
    },
    headline: {
      value: headline.hasTemperature && cook.internalTemp !== undefined ? temperature : undefined,
      color: headline.color,
    },
    warning: {
      value: isProbeHot ? t('handleProbeWarning') : undefined,
      color: 'textDestructiveSecondary',
    },
    buttons: getButtons(buttons),
    navButton: getNavButton(cook, t),
    icon: cook.isCharging ? charging : undefined,
    backgroundColor,
    multiSensorGradientBaseColor: isLight ? gradient.light : gradient.dark,
    progress,
    isCookEndedUnexpectedly: cook.isCookEndedUnexpectedly,
  } as const;
}

export type ThermometerCookPresentation = ReturnType<typeof useThermometerActiveCook>;

/**
 * Type of the translation function for these texts. The function for the navigation button is not
 * a hook, so it gets the translation function as an argument.
 */
type Texts = ReturnType<typeof useTranslation<'components', 'thermometerActiveCook'>>['t'];

/** Button that joins, finishes or ends the cook, depending on what the user may do. */
function getNavButton(cook: ThermometerCookState, t: Texts): LoadingButtonProps | undefined {
  // The order of the checks matters. A cook that ended unexpectedly offers nothing here, even if
  // other flags are set. The summary comes before the checks for joining, because a guest must
  // also be able to dismiss it.
  if (cook.isCookEndedUnexpectedly) return undefined;
  const finish = {
    children: t('finish'),
    variant: 'primary',
    actionKey: 'finish',
    onPress: cook.handleFinish,
  } as const;
  // The cook is over. The user can only dismiss its summary on this phone.
  if (cook.isSummary) return finish;
  // Someone who neither started the cook nor may join it gets no button.
  if (!cook.showJoinCook && !cook.createdByMe) return undefined;
  if (!cook.joinedCook) {
    // Until the people have loaded, show no button rather than offer to join a cook that the user
    // may already have joined.
    if (cook.isLoadingPeople) return undefined;
    const isLoading = cook.cookJoinLoading;
    const onPress = cook.handleJoinCook;
    return { children: t('joinCook'), variant: 'primary', disabled: isLoading, isLoading, onPress };
  }
  // From here on, the user takes part in the cook. Once it is finished they close it, and before
  // that they can only end it early, which has its own handler and a destructive look.
  if (cook.isFinished) return finish;
  return { children: t('endCook'), variant: 'destructiveSecondaryOnSurface', onPress: cook.handleEndCook };
}

/** Reports to analytics what the user does on the page, and which help they open. */
function makeLog(sessionId: string | undefined) {
  const screen = SCREENS.THERMOMETER_ACTIVE_COOK;
  const getComponentParams = (component_name: string, component_content: string) => ({
    component_name,
    feature_code: 'active_cook',
    component_content_id: sessionId,
    component_content,
  });
  // Presses that act on the cook or the page count as clicks, and opened help counts as an
  // impression. Both carry the session id, which is undefined if the cook isn't known.
  return {
    logAction: (content: string) =>
      logClick(screen, getComponentParams(ComponentNames.active_cook_action_button, content)),
    logHelp: (content: string) =>
      logImpression(screen, getComponentParams(ComponentNames.how_to_fix, content)),
  };
}

interface Page extends Ids {
  cook: ThermometerCookState;
  wifi: WifiWarningState;
}

/** Buttons below the page's texts. */
function useCookButtons({ deviceId, probeAddress, sessionId, cook, wifi }: Page) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { goBack } = useAppNavigation();
  const { handleContactSupport } = useContactUs();
  const { drawerConfig, explain } = useCookConnectionDrawer({ deviceId, cook, wifi });
  const { logAction, logHelp } = makeLog(sessionId);

  const small = (children: string, variant: ButtonProps['variant'], onPress: () => void): ButtonProps => ({
    children,
    variant,
    size: 'mini',
    onPress,
  });

  // A disconnected probe comes first and returns early, so its drawer wins even if the app or the
  // hub is disconnected too.
  function fixConnection() {
    if (cook.isProbeDisconnected) {
      logHelp('probe_disconnected');
      modalPortal.show('ProbesSignalDrawer', { probeAddresses: [probeAddress] });
      return;
    }
    const type = cook.isAppDisconnected ? 'app' : 'hub';
    logHelp(`${type}_disconnected`);
    // A lost cloud connection has its own explanation. The general drawer only tells a
    // disconnected app from a disconnected hub.
    if (cook.isCloudLost) explain();
    else modalPortal.show('DisconnectedDrawer', { type, deviceId });
  }

  // Returns the handler instead of running it, so calling this while the buttons are built neither
  // logs nor opens anything.
  const showProbeWarning = (type: 'insertion' | 'overheat') => () => {
    logHelp(type);
    modalPortal.show('ProbeWarningDrawer', { probeAddress, type });
  };

  function fixWifi() {
    // Without an explanation to show, the press does nothing and isn't logged either.
    if (!drawerConfig) return;
    if (wifi.isCloudDisconnectedWarning) logAction('reconnect');
    else logHelp('wifi_disconnection');
    explain();
  }

  // Both the small and the large continue button end up here. Before the food is on the heat, the
  // press starts the cook, and later it confirms the current alert.
  function continueCook() {
    if (cook.isStart) cook.handleStart();
    else cook.handleTapToContinue();
    const notificationCategory = cook.actionNotificationCategory;
    logAction(cook.isStart ? t('placeFood') : t('notificationCategory', { notificationCategory }));
  }

  // Change the key with each alert: a button with a new key ignores a double press, which would confirm the next alert
  // unread.
  const actionKey = `answer ${cook.isStart ? 'start' : cook.actionNotificationCategory}`;

  // Logs before it acts, so the press is recorded even if the action fails or leaves the page.
  const logged = (content: string, onPress: () => void) => () => {
    logAction(content);
    onPress();
  };

  // Each set is a function, so only the buttons of the chosen set are built. The Record type makes
  // the compiler demand an entry for every ButtonSet.
  const sets: Record<ButtonSet, () => LoadingButtonProps[]> = {
    // Only leaves the page. No handler of the cook runs, because the cook is already over.
    gotIt: () => [
      { children: t('gotIt'), variant: 'secondary', onPress: logged('cook_ended_unexpectedly', goBack) },
    ],
    fixConnection: () => [small(t('howToFix'), 'secondary', fixConnection)],
    contactSupport: () => [
      {
        children: t('contactSupport'),
        variant: 'secondary',
        onPress: logged('contact_support', handleContactSupport),
      },
    ],
    // Only the dismissal is wrapped in logged. The handler for the help does its own logging as an
    // impression.
    fixInsertion: () => [
      small(
        t('dismiss'),
        'tertiary',
        logged('dismiss_insertion_warning', cook.handleDismissInsertionWarning),
      ),
      small(t('howToFix'), 'secondary', showProbeWarning('insertion')),
    ],
    fixWifi: () => [
      small(t('dismiss'), 'tertiary', logged('dismiss_wifi_warning', wifi.dismissWarning)),
      small(t(wifi.isCloudDisconnectedWarning ? 'reconnect' : 'howToFix'), 'secondary', fixWifi),
    ],
    fixOverheat: () => [small(t('howToFix'), 'secondary', showProbeWarning('overheat'))],
    // Shares its handler and key with the large button below, so an alert keeps its key if the
    // page changes from one button to the other.
    continue: () => [
      { ...small(t('continue'), 'tertiary', continueCook), actionKey, isLoading: cook.isConfirming },
    ],
    tapToContinue: () => [
      {
        isLoading: cook.isConfirming,
        children: t('tapToContinue'),
        variant: 'primary',
        loadingPercentage: cook.loadingPercentage,
        actionKey,
        onPress: continueCook,
      },
    ],
  };
  // Passes undefined through, so a page without a set has no buttons at all, rather than an empty
  // list.
  return (set: ButtonSet | undefined) => set && sets[set]();
}

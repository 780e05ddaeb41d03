import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { StateReason } from '@/base/catalogue/ovenStates';
import { CookControlEnum, canWrite } from '@/devices/sharing/permissions';
import { useTranslation } from '@/i18n/useTranslation';
import { openCookSetUp } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { OvenSession } from '@/state/device/cookReports';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { deviceRoleSelector, distinctNameSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';
import { type ErrorDrawerConfig, type InfoContents, toInfoDrawer } from './errorDrawerConfig';
import { ErrorTypeEnum, type HubErrorType, stopReasons } from './errorTypes';

const caution = (color: 'textDestructionPrimary' | 'textDestructiveSecondary') =>
  ({ heroIcon: 'caution', iconSize: 'medium', titleColor: color, heroIconColor: color }) as const;

/** Appearance of a drawer about a probe. The cook continues, but the user has to check the probe. */
const PROBE_ERROR = {
  heroIcon: 'probeError',
  heroType: 'illustration',
  iconSize: 'medium',
  titleColor: 'textDestructiveSecondary',
} as const;

const close = (children: string) => ({ children, variant: 'transparent', closeOnPress: true }) as const;
const closeFirst = (children: string) => ({ children, variant: 'secondary', closeOnPress: true }) as const;

const useProbeNumber = (probeAddress: string | undefined) =>
  useAppSelector((state) => probeNumberSelector(state, { probeAddress }));

interface StoppedCook {
  sessionId?: string;
  deviceId?: string;
  /** Where the cook came from, for example a preset or a recipe. */
  type?: CookingCategory;
  operatingError?: number;
  stateReason?: number;
  probeAddress?: string;
}

/** Opens the oven's page on top of the current page. */
function openOvenControl(deviceId: string | undefined): void {
  const target = deviceId
    ? { screen: SCREENS.OVEN_CONTROL, params: { deviceId, analytics: { screen_content_id: deviceId } } }
    : { screen: SCREENS.COOK_CONTROL_MAIN };
  navigateToTarget({ name: SCREENS.MAIN, params: { screen: SCREENS.COOK_CONTROL, params: target } });
}

/**
 * Opens the page for setting up a cook, filled in with the settings of the stopped cook. If these are unknown, opens
 * only the oven's page.
 */
function openSetUp(deviceId: string | undefined, settings: OvenSession['settings'] = {}): void {
  openOvenControl(deviceId);
  // Leave out values that only apply to the old cook: who gets its notifications, and the ids of its cooking methods.
  const { notification_key: _, cooking_methods: stopped = [], ...others } = settings;
  const cookSettings = { ...others, cooking_methods: stopped.map(({ method_id: __, ...method }) => method) };
  const cookingMethod = stopped[0]?.cooking_method;
  if (!deviceId || !cookingMethod) return;
  // A cook from a preset also has alerts. Open the set-up of presets for it, because the manual one has no alerts.
  const screen = settings.path ? SCREENS.PRESETS : SCREENS.OVEN_MANUAL;
  const probeAddress = settings.probe?.probe_address;
  openCookSetUp(screen, { deviceId, cookingMethod, probeAddress, cookSettings });
}

export function useCookingStoppedError(cook: StoppedCook): InfoContents {
  const { sessionId, deviceId, type, operatingError = 0, stateReason, probeAddress } = cook;
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.cookingStopped' });
  const { handleContactSupport } = useContactUs();
  const probeNumber = useProbeNumber(probeAddress);
  const nobodyConfirmed = stateReason === StateReason.APPLIANCE_TERMINATE_ON_LOCAL_NACK;
  const { title, body, next } = stopReasons[operatingError] ?? {
    title: 'title',
    body: 'body',
    next: 'close',
  };

  const { endCook, removeProcess } = useSliceActions('Process');
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  // Read the stopped cook now, when the drawer opens. The drawer may stay open for hours, but the oven reports the
  // stopped cook for a few minutes only.
  const stopped = uniqueProcessSelector(getStore().getState(), { processId: sessionId });
  /**
   * Opens the set-up for cooking the same again. Removes the stopped cook first. Otherwise the oven's page would show
   * that cook instead of the button for a new one.
   */
  function startNewCook() {
    if (deviceId && sessionId) {
      if (canWrite(CookControlEnum.EndCook, role)) endCook({ deviceId, sessionId });
      else removeProcess({ sessionId, userIntended: true });
    }
    openSetUp(deviceId, stopped?.cookingSessions?.[0]?.settings);
  }

  const getButtons = (): InfoContents['buttons'] => {
    if (next === 'startNewCook' && type !== COOKING_CATEGORY.GUIDED_COOKING && !nobodyConfirmed) {
      return [{ ...closeFirst(t('button1')), onPress: startNewCook }, close(t('button2'))];
    }
    if (next !== 'contactSupport') return [close(t('button2'))];
    return [closeFirst(t('button2')), { ...close(t('contactSupport')), onPress: handleContactSupport }];
  };
  return {
    ...caution('textDestructionPrimary'),
    title: t(title, { probeNumber }),
    bodyText: t(nobodyConfirmed && body === 'body' ? 'body_localAckWarning' : body),
    buttons: getButtons(),
  };
}

export function useLostConnectionError(): InfoContents {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.lostConnection' });
  return {
    ...caution('textDestructiveSecondary'),
    title: t('title'),
    bodyText: t('body'),
    subBodyText: t('subBody'),
    buttons: [close(t('button'))],
  };
}

export function useTempSensorFailureError(): InfoContents {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.tempSensorFailure' });
  const { handleContactSupport } = useContactUs();
  return {
    ...caution('textDestructionPrimary'),
    title: t('title'),
    bodyText: t('body'),
    buttons: [closeFirst(t('button1')), { ...close(t('button2')), onPress: handleContactSupport }],
  };
}

interface OfProbe {
  probeAddress: string | undefined;
}

export function useProbeSensorFailureError({ probeAddress }: OfProbe): InfoContents {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.probeSensorFailure' });
  const { handleContactSupport } = useContactUs();
  const probeNumber = useProbeNumber(probeAddress);
  return {
    ...caution('textDestructiveSecondary'),
    title: t('title', { probeNumber }),
    bodyText: t('body'),
    buttons: [closeFirst(t('button1')), { ...close(t('button2')), onPress: handleContactSupport }],
  };
}

export function useProbeInsertionError({ probeAddress }: OfProbe): InfoContents {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.probeInsertionError' });
  const probeNumber = useProbeNumber(probeAddress);
  return {
    ...PROBE_ERROR,
    title: t('title', { probeNumber }),
    bodyText: t('body'),
    subBodyText: t('subBody'),
    buttons: [close(t('button'))],
  };
}

interface ErrorDrawerParams {
  errorType: ErrorTypeEnum | undefined;
  processProps: StoppedCook;
}

/** Returns the drawer for an error of an oven's cook. Names the oven if the user has several. */
export function useErrorDrawerConfig({
  errorType,
  processProps,
}: ErrorDrawerParams): ErrorDrawerConfig | undefined {
  const { sessionId = '', deviceId = '', probeAddress } = processProps;
  const stopped = useCookingStoppedError(processProps);
  const lostConnection = useLostConnectionError();
  const tempSensorFailure = useTempSensorFailureError();
  const probeSensorFailure = useProbeSensorFailureError({ probeAddress });
  const probeInsertion = useProbeInsertionError({ probeAddress });
  const subtitle = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  const inform = (contents: InfoContents) => toInfoDrawer({ ...contents, subtitle });
  switch (errorType) {
    case ErrorTypeEnum.IdleWarning:
      return { drawerName: 'IdleWarningDrawer', props: { sessionId, deviceId } };
    case ErrorTypeEnum.CloseDoor:
      return { drawerName: 'CloseDoorWarningDrawer', props: { sessionId } };
    case ErrorTypeEnum.ProbeDisconnected:
      return { drawerName: 'ProbeDisconnectedDrawer', props: { sessionId, deviceId, probeAddress } };
    case ErrorTypeEnum.ProbeOverheat:
      return { drawerName: 'ProbeOverheatDrawer', props: { sessionId } };
    case ErrorTypeEnum.LocalAckRequired:
      return { drawerName: 'LocalAckRequiredDrawer', props: { sessionId, deviceId } };
    case ErrorTypeEnum.TempSensorFailure:
      return inform(tempSensorFailure);
    case ErrorTypeEnum.LostConnection:
      return inform(lostConnection);
    case ErrorTypeEnum.ProbeSensorFailure:
      return inform(probeSensorFailure);
    case ErrorTypeEnum.ProbeInsertionError:
      return inform(probeInsertion);
    case ErrorTypeEnum.CookingStopped:
    case ErrorTypeEnum.CookingStoppedProbeDisconnected:
    case ErrorTypeEnum.CookingStoppedProbeSensorFailure:
    case ErrorTypeEnum.CookingStoppedProbeOverheat:
    case ErrorTypeEnum.CookingStoppedHeaterFail:
    case ErrorTypeEnum.CookingStoppedOverheat:
      return inform(stopped);
    default:
      errorType satisfies HubErrorType | undefined;
      return undefined;
  }
}

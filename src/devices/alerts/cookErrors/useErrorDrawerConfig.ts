import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { StateReason } from '@/base/catalogue/ovenStates';
import { CookControlEnum, canWrite } from '@/devices/sharing/permissions';
import { useTranslation } from '@/i18n/useTranslation';
import { openCookSetUp } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { CookingSession } from '@/state/device/cookReports';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { deviceRoleSelector, distinctNameSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import { lead } from '@/ui/shared/lead';
import { type ErrorDrawerConfig, type InfoContents, toInfoDrawer } from './errorDrawerConfig';
import { ErrorTypeEnum, type HubErrorType, stops } from './errorTypes';

const caution = (color: 'textDestructionPrimary' | 'textDestructiveSecondary') =>
  ({ heroIcon: 'caution', iconSize: 'medium', titleColor: color, heroIconColor: color }) as const;

/** What is wrong with a probe: the cook goes on, and somebody has to look. */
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
  /** Where the cook came from. */
  type?: CookingCategory;
  operatingError?: number;
  stateReason?: number;
  probeAddress?: string;
}

/** Over what somebody was at when the drawer came. */
function openOvenControl(deviceId: string | undefined): void {
  const target = deviceId
    ? { screen: SCREENS.OVEN_CONTROL, params: { deviceId, analytics: { screen_content_id: deviceId } } }
    : { screen: SCREENS.COOK_CONTROL_MAIN };
  lead({ name: SCREENS.MAIN, params: { screen: SCREENS.COOK_CONTROL, params: target } });
}

/** Opens the set-up with what the stopped cook was set to, or the oven's own screen alone where nobody knows that. */
function openSetUp(deviceId: string | undefined, settings: CookingSession['settings'] = {}): void {
  openOvenControl(deviceId);
  // The new cook is told to the phone that starts it, and its functions get ids of their own.
  const { notification_key: _, cooking_methods: stopped = [], ...others } = settings;
  const cookSettings = { ...others, cooking_methods: stopped.map(({ method_id: __, ...method }) => method) };
  const cookingMethod = stopped[0]?.cooking_method;
  if (!deviceId || !cookingMethod) return;
  // A preset also has alerts, which nobody could set by hand.
  const screen = settings.path ? SCREENS.PRESETS : SCREENS.OVEN_MANUAL;
  const probeAddress = settings.probe?.probe_address;
  openCookSetUp(screen, { deviceId, cookingMethod, probeAddress, cookSettings });
}

/** Says why an oven has ended a cook. */
export function useCookingStoppedError(cook: StoppedCook): InfoContents {
  const { sessionId, deviceId, type, operatingError = 0, stateReason, probeAddress } = cook;
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.cookingStopped' });
  const { handleContactSupport } = useContactUs();
  const probeNumber = useProbeNumber(probeAddress);
  const nobodyConfirmed = stateReason === StateReason.APPLIANCE_TERMINATE_ON_LOCAL_NACK;
  const { title, body, next } = stops[operatingError] ?? { title: 'title', body: 'body', next: 'close' };

  const { endCook, removeProcess } = useSliceActions('Process');
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  // The drawer may lie there for hours, and the oven tells of the cook for some minutes only.
  const stopped = uniqueProcessSelector(getStore().getState(), { processId: sessionId });
  /** Puts the stopped cook away first: the oven's screen would show it in place of the way to a new one. */
  function startAnew() {
    if (deviceId && sessionId) {
      if (canWrite(CookControlEnum.EndCook, role)) endCook({ deviceId, sessionId });
      else removeProcess({ sessionId, userIntended: true });
    }
    openSetUp(deviceId, stopped?.cookingSessions?.[0]?.settings);
  }

  const getButtons = (): InfoContents['buttons'] => {
    if (next === 'startAnew' && type !== COOKING_CATEGORY.GUIDED_COOKING && !nobodyConfirmed) {
      return [{ ...closeFirst(t('button1')), onPress: startAnew }, close(t('button2'))];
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

interface Question {
  errorType: ErrorTypeEnum | undefined;
  processProps: StoppedCook;
}

/** The drawer for what is wrong with an oven's cook. It says which oven that is where the user has several. */
export function useErrorDrawerConfig({ errorType, processProps }: Question): ErrorDrawerConfig | undefined {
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

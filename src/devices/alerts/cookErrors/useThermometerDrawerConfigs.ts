/*
 * Builds the contents of the drawers that tell the user about a problem with one probe. The first
 * hook reads the probe's number and hub name from the store, makes a config for each info drawer
 * and wraps each in a function that shows it at once through `modalPortal`. The second hook turns
 * an error type into the same configs but returns them as data, so showing the drawer is left to
 * its caller. Because both share one set of configs, a change to a text or button reaches both.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeHubNameSelector } from '@/state/device/docks';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { type ErrorDrawerConfig, type InfoContents, toInfoDrawer } from './errorDrawerConfig';
import { ErrorTypeEnum, type HubErrorType } from './errorTypes';

export function useThermometerDrawerConfigs(probeAddress = '') {
  const { t } = useTranslation('portal', { keyPrefix: 'thermometerWarningDrawer' });
  const { handleContactSupport } = useContactUs();
  const probeNumber = useAppSelector((state) => probeNumberSelector(state, { probeAddress }));
  const subtitle = useAppSelector((state) => probeHubNameSelector(state, { probeAddress }));
  // Shared by the configs that use the caution icon. Each spreads it first, so a field written
  // after the spread wins.
  const warningStyle = {
    subtitle,
    heroIcon: 'caution',
    iconSize: 'medium',
    titleColor: 'textDestructiveSecondary',
    heroIconColor: 'textDestructiveSecondary',
  } as const;
  // Closes the drawer when pressed and does nothing else, unless the caller adds an `onPress`, as
  // the support button of `sensorFailConfig` does.
  const transparent = (children: string) =>
    ({ children, variant: 'transparent', closeOnPress: true }) as const;
  const fixable = (type: 'insertion' | 'overheat'): InfoContents['buttons'] => [
    {
      children: t('howToFix'),
      variant: 'secondary',
      // `type` tells the next drawer which problem to help with. Unlike the other buttons here,
      // this one doesn't set `closeOnPress`.
      onPress: () => modalPortal.show('ProbeWarningDrawer', { probeAddress, type }),
    },
    transparent(t('close')),
  ];

  const sensorFailConfig: InfoContents = {
    ...warningStyle,
    title: t('sensorFailTitle', { probeNumber }),
    bodyText: t('sensorFailDescription'),
    buttons: [
      { children: t('gotIt'), variant: 'secondary', closeOnPress: true },
      { ...transparent(t('contactSupport')), onPress: handleContactSupport },
    ],
  };
  const insertionWarningConfig: InfoContents = {
    ...warningStyle,
    title: t('insertionWarningTitle', { probeNumber }),
    bodyText: t('insertionWarningDescription'),
    subBodyText: t('handleProbeWarning'),
    buttons: fixable('insertion'),
  };
  // Doesn't spread `warningStyle`, because its hero is an illustration and takes no icon color.
  const overheatConfig: InfoContents = {
    subtitle,
    heroIcon: 'probeError',
    heroType: 'illustration',
    iconSize: 'medium',
    titleColor: 'textDestructionPrimary',
    title: t('overheatTitle', { probeNumber }),
    bodyText: t('overheatDescription'),
    subBodyText: t('handleProbeWarning'),
    buttons: fixable('overheat'),
  };
  const lowBatteryConfig: InfoContents = {
    ...warningStyle,
    title: t('lowBatteryTitle', { probeNumber }),
    bodyText: t('lowBatteryDescription', { probeNumber }),
    buttons: [transparent(t('gotIt'))],
  };
  return {
    sensorFailConfig,
    insertionWarningConfig,
    overheatConfig,
    lowBatteryConfig,
    // This drawer takes a list of probes and isn't an `InfoDrawer`, so it has no config above and
    // the single address is wrapped in an array.
    showProbesSignalDrawer: () => modalPortal.show('ProbesSignalDrawer', { probeAddresses: [probeAddress] }),
    showSensorFailDrawer: () => modalPortal.show('InfoDrawer', sensorFailConfig),
    showInsertionWarningDrawer: () => modalPortal.show('InfoDrawer', insertionWarningConfig),
    showOverheatDrawer: () => modalPortal.show('InfoDrawer', overheatConfig),
    showLowBatteryDrawer: () => modalPortal.show('InfoDrawer', lowBatteryConfig),
  };
}

interface ErrorDrawerParams {
  errorType: ErrorTypeEnum | undefined;
  probeAddress: string | undefined;
}

export function useThermometerErrorDrawerConfig({
  errorType,
  probeAddress = '',
}: ErrorDrawerParams): ErrorDrawerConfig | undefined {
  // Hooks must run on every render, so all configs are built before the switch picks one, even if
  // there is no error.
  const configs = useThermometerDrawerConfigs(probeAddress);
  switch (errorType) {
    case ErrorTypeEnum.ThermometerProbeDisconnected:
      return { drawerName: 'ProbesSignalDrawer', props: { probeAddresses: [probeAddress] } };
    case ErrorTypeEnum.ThermometerSensorFail:
      return toInfoDrawer(configs.sensorFailConfig);
    case ErrorTypeEnum.ThermometerInsertionWarning:
      return toInfoDrawer(configs.insertionWarningConfig);
    case ErrorTypeEnum.ThermometerOverheat:
      return toInfoDrawer(configs.overheatConfig);
    case ErrorTypeEnum.ThermometerLowBattery:
      return toInfoDrawer(configs.lowBatteryConfig);
    default:
      // Has no effect at run time. It stops the build if a `HubErrorType` has no case above,
      // because that type would then still be possible here.
      errorType satisfies Exclude<ErrorTypeEnum, HubErrorType> | undefined;
      return undefined;
  }
}

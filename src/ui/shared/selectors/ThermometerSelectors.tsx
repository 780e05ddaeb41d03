import { useMemo } from 'react';
import { THERMOMETER_AMBIENT_ALERTS_RANGE } from '@/base/catalogue/thermometerRanges';
import { useTranslation } from '@/i18n/useTranslation';
import { getCurrentRoute } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { NumberSelectorModal } from './NumberSelectorModal';
import { RangeSelectorModal } from './RangeSelectorModal';
import { TimeSelectorModal } from './TimeSelectorModal';
import {
  createAmbientAlertsValidator,
  createRemoveFromHeatValidator,
  createRestTimeValidator,
  createTargetTempValidator,
} from './validators';

// Returns what the dialogs for a thermometer's temperatures have in common. The app stores the temperatures in °F, but
// the user types them in the chosen unit.

function useTemperatures(min: number, max: number) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectorModal' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const selectorProps = {
    unitSymbol: '°',
    valueConverter: useTemperatureConverter({ min, max }),
    hasReset: true,
  };
  return { t, tempUnit, selectorProps };
}

const learnMoreClicks = {
  removeFromHeatTemp: 'learn_more_remove_from_heat',
  restingTimer: 'learn_more_rest_time',
  ambientAlerts: 'learn_more_ambient_alerts',
} as const;

interface ExplanationProps {
  text: string;
  type: keyof typeof learnMoreClicks;
}

function Explanation({ text, type }: ExplanationProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectorModal' });
  const learnMore = () => {
    logClick(getCurrentRoute()?.name ?? SCREENS.THERMOMETER_MANUAL, {
      component_name: learnMoreClicks[type],
      feature_code: 'cook_control_manual',
    });
    modalPortal.show('LearnMoreDrawer', { type });
  };
  return (
    <>
      {text}
      <Typography color="textAccent" onPress={learnMore}>
        {t('learnMore')}
      </Typography>
    </>
  );
}

export function TargetTempSelectorModal({ min, max, ...rest }: DialogProps['TargetTempSelectorModal']) {
  const { t, tempUnit, selectorProps } = useTemperatures(min, max);
  const validator = useMemo(
    () => createTargetTempValidator({ t, min, max, tempUnit }),
    [t, min, max, tempUnit],
  );
  return (
    <NumberSelectorModal title={t('targetTemp.title')} {...selectorProps} validator={validator} {...rest} />
  );
}

export function RemoveFromHeatSelectorModal({
  min,
  max,
  targetTemp,
  ...rest
}: DialogProps['RemoveFromHeatSelectorModal']) {
  const { t, tempUnit, selectorProps } = useTemperatures(min, Math.min(max, targetTemp));
  const validator = useMemo(
    () => createRemoveFromHeatValidator({ t, min, max, targetTemp, tempUnit }),
    [t, min, max, targetTemp, tempUnit],
  );
  return (
    <NumberSelectorModal
      title={t('removeFromHeat.title')}
      infoText={<Explanation text={t('removeFromHeat.infoText')} type="removeFromHeatTemp" />}
      {...selectorProps}
      validator={validator}
      {...rest}
    />
  );
}

export function RestTimeSelectorModal(props: DialogProps['RestTimeSelectorModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectorModal' });
  const validator = useMemo(() => createRestTimeValidator({ t }), [t]);
  return (
    <TimeSelectorModal
      title={t('restTime.title')}
      infoText={<Explanation text={t('restTime.infoText')} type="restingTimer" />}
      hasReset={true}
      validator={validator}
      {...props}
    />
  );
}

const { min: lowest, max: highest } = THERMOMETER_AMBIENT_ALERTS_RANGE;

export function AmbientAlertsSelectorModal({
  minValue = lowest,
  maxValue = highest,
  ...rest
}: DialogProps['AmbientAlertsSelectorModal']) {
  const { t, tempUnit, selectorProps } = useTemperatures(minValue, maxValue);
  const validator = useMemo(
    () => createAmbientAlertsValidator({ t, minValue, maxValue, tempUnit }),
    [t, minValue, maxValue, tempUnit],
  );
  return (
    <RangeSelectorModal
      title={t('ambientAlerts.title')}
      infoText={<Explanation text={t('ambientAlerts.infoText')} type="ambientAlerts" />}
      {...selectorProps}
      {...{ minValue, maxValue, validator }}
      maxDigits={String(highest).length}
      numDashes={3}
      {...rest}
    />
  );
}

import { imageAssets } from '@/assets/imageAssets';
import { getRequestId } from '@/devices/protocol/requestId';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceWeightUnitSelector } from '@/state/device/selectors';
import { useLeavingWithAppliance } from '@/state/hooks/useLeaving';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Header } from '@/ui/shared/screen/Header';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { DialKnob } from './DialKnob';
import type { SettingsProps } from './SettingsPage';

/** By the cooker's numbers. */
const UNITS = ['lb | oz', 'kg | gr'] as const;

/** The unit of a cooker's scale. */
export function WeightUnit({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const styles = useStyles();
  const { t } = useTranslation('screens', { keyPrefix: 'weightUnit' });
  const { updateSystem } = useSliceActions('Device');
  // The record shows what was chosen at once, and its former unit again when the cooker refuses.
  const unit = useAppSelector((state) => deviceWeightUnitSelector(state, { deviceId }));
  useLeavingWithAppliance(deviceId);
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
    >
      <Header type="secondary" title={t('unit')} actionText={UNITS[unit]} backColor="bgMain" />
      <Typography variant="body2" color="neutral" style={styles.text}>
        {t('description')}
      </Typography>
      <DialKnob
        aria-label={t('title')}
        selections={UNITS}
        index={unit}
        image={imageAssets.weight}
        onChange={(weight_unit) =>
          updateSystem({
            deviceId,
            payload: { weight_unit },
            command: 'system',
            requestId: getRequestId('v1'),
          })
        }
      />
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  text: { marginHorizontal: spacing.sm, marginBottom: spacing.l },
}));

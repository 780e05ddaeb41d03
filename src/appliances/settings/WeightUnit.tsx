/*
 * Shows the weight unit of a cooker on a dial and sends a command when the user turns it. The unit
 * is read from the store and passed to `DialKnob`, which reports a new position after its turn.
 * `updateSystem` then changes the store, and the new unit comes back to the dial and the header
 * through the selector.
 */
import { imageAssets } from '@/assets/imageAssets';
import { getRequestId } from '@/devices/protocol/requestId';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceWeightUnitSelector } from '@/state/device/selectors';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Header } from '@/ui/shared/screen/Header';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { DialKnob } from './DialKnob';
import type { SettingsProps } from './SettingsPage';

/** The units of the scale. The index is the value that the cooker uses. */
const UNITS = ['lb | oz', 'kg | gr'] as const;

/** Sets the weight unit of a cooker's scale. */
export function WeightUnit({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const styles = useStyles();
  const { t } = useTranslation('screens', { keyPrefix: 'weightUnit' });
  const { updateSystem } = useSliceActions('Device');
  // The state changes as soon as the user chooses a unit, and changes back if the cooker refuses it.
  const unit = useAppSelector((state) => deviceWeightUnitSelector(state, { deviceId }));
  useCloseScreenWithAppliance(deviceId);
  // The position on the dial is sent unchanged as `weight_unit`: a turn to 'kg | gr' reports 1, so
  // the payload is `{ weight_unit: 1 }`. Reordering `UNITS` would therefore change what is sent.
  // Each change gets its own request id. If the store goes back to the old unit, `index` changes
  // again and the dial follows.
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

/**
 * `ViewWrapper` adds no padding on this screen, so the text brings its own margins at the sides.
 */
const useStyles = makeStyles(({ spacing }) => ({
  text: { marginHorizontal: spacing.sm, marginBottom: spacing.l },
}));

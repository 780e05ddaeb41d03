/*
 * Puts a picture of a wrongly placed probe next to one of a correctly placed probe, with a
 * description and a warning below. The pictures depend on the kind of advice, given by type, and
 * on the probe's generation, which is worked out from its sensor readings in the store.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { getProbeVersionFromSensorData } from '@/base/catalogue/probeReadings';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeSelector } from '@/state/device/probeSelectors';
import type { ProbeRecord } from '@/state/device/types';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Generations of probes. Each has its own line up to which it must be inserted into the food. */
const generations = { v1: 'V1', v2: 'V2', v3: 'V3' } as const;

/**
 * Renames the four tip readings to the names that the version check expects. Its result is used as
 * a key, so a new probe version needs an entry in generations as well as its own pictures.
 */
function getGeneration({ tip1_temp: tip1, tip2_temp: tip2, tip3_temp: tip3, tip4_temp: tip4 }: ProbeRecord) {
  return generations[getProbeVersionFromSensorData({ tip1, tip2, tip3, tip4 })];
}

/** Shows how to insert a probe correctly. */
export const ProbeWarningDrawer = memo(function ProbeWarningDrawer({
  probeAddress,
  type,
}: DialogProps['ProbeWarningDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'probeInsertionWarningDrawer' });
  const styles = useStyles();
  // A probe that isn't in the store is treated as a record without readings, so the version check
  // still picks a generation and the drawer has pictures to show. The selector returns a short
  // string, so new temperatures don't render the drawer again unless the generation changes.
  const generation = useAppSelector((state) => getGeneration(probeSelector(state, { probeAddress }) ?? {}));
  // Picture names are put together from three parts: type "insertion", side "Proper" and
  // generation "V2" give "insertionProperV2". A new type therefore needs six pictures, two sides
  // for three generations, and a text whose key ends in "Description".
  return (
    <DrawerComponent
      title={t('title')}
      buttons={[{ children: t('button'), variant: 'tertiary', closeOnPress: true }]}
    >
      <View style={styles.body}>
        <View style={styles.pictures}>
          {(['Improper', 'Proper'] as const).map((side) => (
            <StyledImage
              key={side}
              source={imageAssets.probes[`${type}${side}${generation}`]}
              resizeMode="contain"
              style={styles.picture}
            />
          ))}
        </View>
        <Typography
          variant="headline"
          color="surfaceSecondary"
          textAlign={type === 'insertion' ? 'left' : 'center'}
        >
          {t(`${type}Description`)}
        </Typography>
        <Typography variant="headline" color="textDestructiveSecondary" textAlign="center">
          {t('warning')}
        </Typography>
      </View>
    </DrawerComponent>
  );
});

const useStyles = makeStyles(({ dimensions: { scaledWidth }, spacing }) => ({
  body: { gap: spacing.ml, marginBottom: spacing.xl },
  pictures: { flexDirection: 'row', justifyContent: 'center', gap: spacing.s },
  // Shrinks to the width of the drawer. Two pictures may not fit side by side.
  picture: { flexShrink: 1, width: scaledWidth(168), height: scaledWidth(120) },
}));

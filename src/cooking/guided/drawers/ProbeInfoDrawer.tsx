/*
 * Shows a drawer for the probe with the given address: its picture, name and battery, then up to
 * two temperature rows. Each value comes from its own store subscription, so the drawer follows
 * new readings while it is open. The internal temperature counts only while the food temperature
 * is current, and the target only while this probe is the one selected for guided cooking. Both
 * are formatted in the user's unit and laid out by the same private row component.
 */
import { View } from 'react-native';
import { isFoodTempCurrentSelector } from '@/cooking/documents/status/linkedAppliance';
import { NO_READING } from '@/cooking/thermometer/graphs/plot/textHandle';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeInternalTempSelector, probeNameSelector } from '@/state/device/probeSelectors';
import { selectProbeSettings, selectSelectedProbe } from '@/state/guidedCookingV2/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { Icon } from '@/ui/design/controls/Icon';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/**
 * Shared by the probe's icon and the battery icon, so that they keep the same size when one is
 * changed.
 */
const ICON_SIZE = 16;

/** Shows a guided recipe's probe, with its current and its target temperature. */
export function ProbeInfoDrawer({ probeAddress }: DialogProps['ProbeInfoDrawer']) {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCooking.probeInfo' });
  const styles = useStyles();
  // Undefined while the setting has no data; it is then passed on as it is, and
  // `formatTemperature` has to cope with it.
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { probeImage, probeIcon, batteryIcon } = useProbeAssets(probeAddress);
  const name = useAppSelector((state) => probeNameSelector(state, { probeAddress }));
  // The check sits inside the selector, so losing the connection alone re-renders the drawer. A
  // reading that isn't current becomes undefined, and the row then shows `NO_READING` instead of
  // an old value. A reading of 0 would still be formatted, because the row compares with
  // undefined.
  const internalTemp = useAppSelector((state) =>
    isFoodTempCurrentSelector(state) ? probeInternalTempSelector(state, { probeAddress }) : undefined,
  );
  // The settings belong to the selected probe, not to an address. Without this comparison, a
  // second probe's drawer would show the first one's target. The row is left out if the target is
  // undefined, null or 0.
  const targetTemp = useAppSelector((state) =>
    selectSelectedProbe(state)?.address === probeAddress
      ? selectProbeSettings(state)?.targetTempF
      : undefined,
  );
  return (
    <DrawerBase enablePanDownToClose={true}>
      <View style={styles.body}>
        <View style={styles.header}>
          <StyledImage source={probeImage} width={64} height={64} resizeMode="contain" />
          <View style={styles.texts}>
            <View style={styles.name}>
              {probeIcon && <Icon {...probeIcon} size={ICON_SIZE} />}
              <Typography role="heading" variant="title3" style={styles.shrinking}>
                {name}
              </Typography>
            </View>
            <Icon {...batteryIcon} size={ICON_SIZE} />
          </View>
        </View>
        <TemperatureRow
          label={t('internalTemp')}
          value={
            internalTemp === undefined ? NO_READING : formatTemperature({ temp: internalTemp, tempUnit })
          }
          color="textAccent"
        />
        {targetTemp ? (
          <TemperatureRow
            label={t('targetTemp')}
            value={formatTemperature({ temp: targetTemp, tempUnit })}
            color="textPrimary"
          />
        ) : null}
      </View>
    </DrawerBase>
  );
}

interface RowProps {
  label: string;
  value: string;
  color: ColorName;
}

/**
 * Takes text that is already formatted, so the caller decides about units and placeholders. Just
 * the label may shrink, which leaves the value its full width.
 */
function TemperatureRow({ label, value, color }: RowProps) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      <Typography variant="caption1" color="textSecondary" style={styles.shrinking}>
        {label}
      </Typography>
      <Typography variant="title2" mode="medium" color={color}>
        {value}
      </Typography>
    </View>
  );
}

/**
 * The bottom padding adds the safe area to the normal spacing, which keeps the last row clear of
 * the system's home indicator. Rows wrap, so a long translated label can push the value to a
 * second line.
 */
const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  body: {
    gap: spacing.s,
    paddingTop: spacing.s,
    paddingBottom: safeAreaInsets.bottom + spacing.m,
    paddingHorizontal: spacing.sm,
  },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginBottom: spacing.s },
  texts: { flex: 1, gap: spacing.xs },
  name: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  shrinking: { flexShrink: 1 },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.s,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryBackground,
  },
}));

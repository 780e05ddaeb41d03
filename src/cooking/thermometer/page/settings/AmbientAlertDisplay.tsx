/*
 * Shows the ambient alerts of a cook as small pairs of an arrow and a temperature, or the word for
 * setting them if there are none. Temperatures arrive in °F, and `formatTemperature` gets the
 * user's unit along with them.
 */
import { View } from 'react-native';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  /** In °F. */
  ambientRise: number | undefined;
  /** In °F. */
  ambientDrop: number | undefined;
}

/** Temperatures around the food above and below which the hub raises an alert. */
export function AmbientAlertDisplay({ ambientRise, ambientDrop }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const names = useTranslation('portal', { keyPrefix: 'selectorModal' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const styles = useStyles();
  // Zero counts as not set, just like undefined. The ambient dialog can hand over 0 for a side
  // without an alert.
  if (!ambientRise && !ambientDrop) return <Typography color="textSecondary">{t('set')}</Typography>;

  // The lower limit comes first. `as const` keeps the icon names as literal types, which also
  // serve as keys.
  const sides = [
    { icon: 'arrowDown', label: names.t('below'), temp: ambientDrop },
    { icon: 'arrowUp', label: names.t('above'), temp: ambientRise },
  ] as const;
  return (
    <View style={styles.row}>
      {sides.map(({ icon, label, temp }) => {
        // With just one alert set, the other side is left out instead of showing 0.
        if (!temp) return null;
        const text = formatTemperature({ temp, tempUnit, shouldShowUnit: false });
        return (
          <View key={icon} accessible={true} role="img" aria-label={`${label}: ${text}`} style={styles.side}>
            <Icon name={icon} size={16} color="surfaceDestructiveSecondary" />
            <Typography color="textSecondary">{text}</Typography>
          </View>
        );
      })}
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.s },
  side: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
}));

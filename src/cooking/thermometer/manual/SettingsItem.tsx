import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ButtonCard } from '@/ui/shared/cards/ButtonCard';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';

interface SettingsItemProps {
  value?: string | number;
  overline: string;
  /** Takes the place of the value. */
  textComponent?: React.ReactNode;
  onPress: () => void;
}

/** One setting of a cook that is set up by hand. */
export function SettingsItem({ value, ...card }: SettingsItemProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'manualSetup' });
  return (
    <ButtonCard
      {...card}
      text={value === undefined ? t('set') : String(value)}
      textColor={value === undefined ? 'textSecondary' : 'textPrimary'}
    />
  );
}

interface AmbientProps {
  /** In °F. */
  value: RangeSelectorModalValue | undefined;
  onPress: () => void;
}

export function AmbientSettingsItem({ value = {}, onPress }: AmbientProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'manualSetup' });
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles();
  const sides = [
    { icon: 'arrowDown', temperature: value.bottom },
    { icon: 'arrowUp', temperature: value.top },
  ] as const;
  const isSet = !!(value.bottom || value.top);
  const display = (
    <View style={styles.sides}>
      {sides.map(({ icon, temperature }) =>
        temperature ? (
          <View key={icon} style={styles.side}>
            <Icon name={icon} size={16} color="surfaceDestructiveSecondary" />
            <Typography variant="title3" mode="medium">
              {`${toDisplayValue(temperature)}°`}
            </Typography>
          </View>
        ) : null,
      )}
    </View>
  );
  return (
    <SettingsItem
      overline={t('ambientAlerts')}
      textComponent={isSet ? display : undefined}
      onPress={onPress}
    />
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  sides: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.s },
  side: { flexDirection: 'row', alignItems: 'center' },
}));

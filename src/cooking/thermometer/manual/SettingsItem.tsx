import { AmbientRange } from '@/cooking/setup/AmbientRange';
import { useTranslation } from '@/i18n/useTranslation';
import { ButtonCard } from '@/ui/shared/cards/ButtonCard';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';

interface SettingsItemProps {
  value?: string | number;
  overline: string;
  /** Shown instead of the value's text. */
  textComponent?: React.ReactNode;
  onPress: () => void;
}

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
  const isSet = !!(value.bottom || value.top);
  return (
    <SettingsItem
      overline={t('ambientAlerts')}
      textComponent={isSet ? <AmbientRange {...value} /> : undefined}
      onPress={onPress}
    />
  );
}

import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useTranslation } from '@/i18n/useTranslation';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { Typography } from '@/ui/design/theme/Typography';
import { CARD_SIZE, ToolbarCard } from './ToolbarCard';
import { useCookerLook } from './useCookerLook';
import { useTool } from './useTool';

/** What the cooker does. While it sears, its switch stands in this place. */
export function StatusCard() {
  const { recipeId } = useTool();
  const speak = useSpokenNames();
  const label = speak('cookerStatus');
  const { t } = useTranslation('common', { keyPrefix: 'cookerProgress' });
  const { hasSwitch, icon, color, variant, backgroundColor, operatingState, cookingMethod } =
    useCookerLook(recipeId);
  if (hasSwitch) return null;
  // Says in words what the picture tells.
  const work =
    operatingState === OPERATING_STATE.COOKING
      ? t('cookingMethod', { context: cookingMethod, defaultValue: '' })
      : t('operatingState', { context: operatingState, defaultValue: '' });
  return (
    <ToolbarCard
      label={icon && work ? `${label}: ${work}` : label}
      disabled={!icon}
      isWide={!icon}
      backgroundColor={backgroundColor}
      borderColor={variant === 'outlined' ? color : undefined}
    >
      {icon ? (
        <DeprecatedIcon name={icon} color={color} size={CARD_SIZE / 2} />
      ) : (
        <Typography variant="overline" color="text" maxFontSizeMultiplier={1.3}>
          STATUS
        </Typography>
      )}
    </ToolbarCard>
  );
}

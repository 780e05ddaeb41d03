/*
 * Card that shows the cooker's state as an icon, with a matching text for screen readers. Icon,
 * colours and state come from one hook, which also tells whether the heat switch applies; if it
 * does, this card renders nothing. Without an icon, the card becomes wide and dimmed and shows a
 * fixed word.
 */
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { Typography } from '@/ui/design/theme/Typography';
import { CARD_SIZE, ToolbarCard } from './ToolbarCard';
import { useCookerLook } from './useCookerLook';
import { useToolbarCard } from './useToolbarCard';

/** Shows what the cooker is doing. While it sears, `SwitchCard` is shown instead. */
export function StatusCard() {
  const { recipeId } = useToolbarCard();
  const getAccessibleName = useAccessibilityNames();
  const label = getAccessibleName('cookerStatus');
  const { t } = useTranslation('common', { keyPrefix: 'cookerProgress' });
  const { hasSwitch, icon, color, variant, backgroundColor, operatingState, cookingMethod } =
    useCookerLook(recipeId);
  if (hasSwitch) return null;
  // Text for screen readers that describes the icon.
  const work =
    operatingState === OPERATING_STATE.COOKING
      ? t('cookingMethod', { context: cookingMethod, defaultValue: '' })
      : t('operatingState', { context: operatingState, defaultValue: '' });
  // No `onPress` is passed, so the card is never pressable. Here `disabled` only dims it.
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

import type { IconName } from '@/assets/icons/iconList';
import type { ColorName } from '@/ui/design/tokens/colors';

export type AlertVariant = 'error' | 'warning' | 'success' | 'info';

interface AlertLook {
  icon: IconName;
  backgroundColor: ColorName;
  iconColor: ColorName;
  titleColor: ColorName;
  bodyColor: ColorName;
  hasBorder: boolean;
}

export const variantStyleMap: Readonly<Record<AlertVariant, AlertLook>> = {
  error: {
    icon: 'caution',
    backgroundColor: 'surfaceDestructionOpacity10',
    iconColor: 'textDestructionPrimary',
    titleColor: 'textDestructionPrimary',
    bodyColor: 'textPrimary',
    hasBorder: false,
  },
  warning: {
    icon: 'caution',
    backgroundColor: 'surfaceDestructiveSecondaryOpacity10',
    iconColor: 'textDestructiveSecondary',
    titleColor: 'textDestructiveSecondary',
    bodyColor: 'textPrimary',
    hasBorder: false,
  },
  success: {
    icon: 'checkMark',
    backgroundColor: 'surfaceAccentSecondary',
    iconColor: 'textAccent',
    titleColor: 'textAccent',
    bodyColor: 'textPrimary',
    hasBorder: false,
  },
  info: {
    icon: 'infoSquare',
    backgroundColor: 'surfaceSecondaryCard',
    iconColor: 'textPrimary',
    titleColor: 'textPrimary',
    bodyColor: 'textSecondary',
    hasBorder: true,
  },
};

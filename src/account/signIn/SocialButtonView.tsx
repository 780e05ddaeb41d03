import { useTranslation } from '@/i18n/useTranslation';
import type { SocialMethod } from '@/platform/identity/types';
import { Icon } from '@/ui/design/controls/Icon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';

interface SocialButtonViewProps {
  method: SocialMethod;
  isLoading?: boolean;
  disabled?: boolean;
  onPress?: () => void;
}

/** How a button for an account of Google or Apple looks. */
export function SocialButtonView({ method, ...rest }: SocialButtonViewProps) {
  const { t } = useTranslation('components', { keyPrefix: 'socialAuthButton' });
  const styles = useTranslucentStyles();
  return (
    <LoadingButton
      variant="transparent"
      textTransform="none"
      leftComponent={<Icon name={method} />}
      style={styles.button}
      {...rest}
    >
      {t(method)}
    </LoadingButton>
  );
}

/** 70 % as the last byte of a colour. */
const OPACITY = 'B3';

/** For buttons that lie on a picture. */
export const useTranslucentStyles = makeStyles(({ colors }) => ({
  button: {
    backgroundColor: `${colors.surfaceSecondaryCard}${OPACITY}`,
    // The light theme's cards have the colour of its page.
    ...border(0.5, 'solid', colors.borderPrimary),
  },
}));

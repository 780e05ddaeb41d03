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

/** Appearance of the button to sign in with Google or Apple. */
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

/** An opacity of 70 %, as the alpha value at the end of a hex colour. */
const OPACITY = 'B3';

/** Styles for buttons on top of a picture. */
export const useTranslucentStyles = makeStyles(({ colors }) => ({
  button: {
    backgroundColor: `${colors.surfaceSecondaryCard}${OPACITY}`,
    // The border makes buttons visible in the light theme, where cards have the same colour as the page.
    ...border(0.5, 'solid', colors.borderPrimary),
  },
}));

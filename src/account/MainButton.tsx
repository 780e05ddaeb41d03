import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LoadingButton, type LoadingButtonProps } from '@/ui/shared/progress/LoadingButton';

/** Main button of an account screen. Its size matches the buttons of the onboarding. */
export function MainButton({ variant = 'primary', ...rest }: Partial<LoadingButtonProps>) {
  const styles = useStyles();
  return <LoadingButton variant={variant} style={styles.button} {...rest} />;
}

const TABLET_WIDTH = 364;

const useStyles = makeStyles(({ deviceInfo }) => ({
  button: deviceInfo.isTablet ? { width: TABLET_WIDTH, maxWidth: '100%', alignSelf: 'center' } : {},
}));

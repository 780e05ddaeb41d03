import { memo } from 'react';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { variantColorMap } from '@/ui/design/controls/buttonStyles';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export interface LoadingButtonProps extends ButtonProps {
  /** Shows a spinner instead of `rightComponent`. The button can still be pressed. */
  isLoading?: boolean;
}

export const LoadingButton = memo(function LoadingButton({
  isLoading = false,
  rightComponent,
  ...rest
}: LoadingButtonProps) {
  const { colors } = useTheme();
  const spinner = <Spinner color={colors[variantColorMap[rest.variant].textColor]} />;
  return <Button aria-busy={isLoading} {...rest} rightComponent={isLoading ? spinner : rightComponent} />;
});

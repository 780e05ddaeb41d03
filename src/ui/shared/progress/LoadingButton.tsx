import { memo } from 'react';
import { ActivityIndicator } from 'react-native';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { variantColorMap } from '@/ui/design/controls/buttonStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export interface LoadingButtonProps extends ButtonProps {
  /** Shows a spinner in place of `rightComponent`. The button can still be pressed. */
  isLoading?: boolean;
}

export const LoadingButton = memo(function LoadingButton({
  isLoading = false,
  rightComponent,
  ...rest
}: LoadingButtonProps) {
  const { colors } = useTheme();
  const spinner = <ActivityIndicator color={colors[variantColorMap[rest.variant].textColor]} />;
  return <Button aria-busy={isLoading} {...rest} rightComponent={isLoading ? spinner : rightComponent} />;
});

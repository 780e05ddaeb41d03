import { useAppSelector } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { AlertText } from '@/ui/design/controls/AlertText';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export function SearchError() {
  const { spacing } = useTheme();
  const error = useAppSelector(({ Search }) => Search.error);
  const translate = useErrorTranslation();
  return (
    <AlertText variant="caption" color="error" textAlign="center" style={{ paddingHorizontal: spacing.sm }}>
      {translate(error)}
    </AlertText>
  );
}

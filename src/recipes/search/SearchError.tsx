import { useAppSelector } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';

/** Why the last search has failed. */
export function SearchError() {
  const { spacing } = useTheme();
  const error = useAppSelector(({ Search }) => Search.error);
  const translate = useErrorTranslation();
  if (!error) return null;
  return (
    <Typography
      role="alert"
      variant="caption"
      color="error"
      textAlign="center"
      style={{ paddingHorizontal: spacing.sm }}
    >
      {translate(error)}
    </Typography>
  );
}

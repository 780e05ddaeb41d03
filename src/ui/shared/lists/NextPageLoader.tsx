import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';

export interface NextPageLoaderProps {
  isLoading: boolean;
  /** Whether the last requested page failed to load. */
  hasFailed: boolean;
  load: () => unknown;
  /** Replaces the default text "Something went wrong". */
  errorText?: string;
}

/**
 * End of a list that loads page by page. Shows a spinner while the next page is loading. Retries a failed page, because
 * the list reports only once that the user has reached its end.
 */
export function NextPageLoader({ isLoading, hasFailed, load, errorText }: NextPageLoaderProps) {
  const { colors } = useTheme();
  const failure = useRetryOnFailure({ isLoading, hasFailed, load });
  if (failure) return <LoadFailure {...failure} hasPicture={false} text={errorText} />;
  return isLoading ? <Spinner color={colors.primary} /> : null;
}

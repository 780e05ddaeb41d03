import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { useFailure } from '@/ui/shared/fetch/useFailure';

export interface NextPageProps {
  isLoading: boolean;
  /** The latest page that was asked for didn't come. */
  hasFailed: boolean;
  load: () => unknown;
  /** Says more than that something went wrong. */
  errorText?: string;
}

/**
 * Stands below a list whose next page is on its way. One that didn't come is asked for again: the list itself tells only once that
 * somebody has reached its end.
 */
export function NextPage({ isLoading, hasFailed, load, errorText }: NextPageProps) {
  const { colors } = useTheme();
  const failure = useFailure({ isLoading, hasFailed, load });
  if (failure) return <LoadFailure {...failure} hasPicture={false} text={errorText} />;
  return isLoading ? <Spinner color={colors.primary} /> : null;
}

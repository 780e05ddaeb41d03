import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { Errors, type PromiseError } from '@/base/errors';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { Fade } from '../Fade';

/** State of a request in the store. Any property may be missing. */
export interface FetchState {
  data?: unknown;
  error?: PromiseError | Error | null;
  loading?: boolean;
}

interface FetchDataComponentProps {
  fetchState: FetchState;
  loader: ReactNode;
  isAnimated: boolean;
  children: ReactNode;
}

/**
 * Shows the loader while a request is running, then the content. If the request has failed, throws its error to the
 * surrounding error boundary.
 */
export const FetchDataComponent = memo(function FetchDataComponent({
  fetchState: { data, error, loading },
  loader,
  isAnimated,
  children,
}: FetchDataComponentProps) {
  if (error) throw Errors.RequestFailed(error as Partial<PromiseError>);

  // An empty list counts as data.
  const isReady = !loading && Boolean(data);
  if (!isAnimated) return isReady ? children : loader;
  return (
    <View style={commonStyles.flex1}>
      {isReady ? (
        <Fade key="content" only="in" style={commonStyles.flex1}>
          {children}
        </Fade>
      ) : (
        <Fade key="loader" only="out" style={commonStyles.flex1}>
          {loader}
        </Fade>
      )}
    </View>
  );
});

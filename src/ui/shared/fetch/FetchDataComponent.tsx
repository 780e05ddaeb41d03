import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { Errors, type PromiseError } from '@/base/errors';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { Fade } from '../Fade';

/** What a request's sub-state holds; anything may be missing. */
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

/** Shows the loader or the content; a failed request goes to the boundary around it as an error. */
export const FetchDataComponent = memo(function FetchDataComponent({
  fetchState: { data, error, loading },
  loader,
  isAnimated,
  children,
}: FetchDataComponentProps) {
  if (error) throw Errors.RequestFailed(error as Partial<PromiseError>);

  // An empty list is data.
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

import { memo, type ReactElement, type ReactNode, Suspense, useState } from 'react';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { Fade } from '../Fade';
import { DefaultError } from './DefaultError';
import { DefaultLoader } from './DefaultLoader';
import { ErrorBoundary } from './ErrorBoundary';
import { FetchDataComponent, type FetchState } from './FetchDataComponent';
import { LoadFailure } from './LoadFailure';
import { useRetryOnFailure } from './useRetryOnFailure';

export type { FetchState };

interface ViewProps {
  fetchState: FetchState;
  /** Shown when the request has returned data. */
  children?: ReactNode;
  LoaderComponent?: ReactElement;
  ErrorComponent?: ReactElement;
  /** Whether the views fade into each other. If false, they also have no container around them. */
  isAnimated?: boolean;
}

interface FetchDataWrapperProps extends ViewProps {
  /** Repeats the request after a failure. Without this function, the failure stays until the user leaves the screen. */
  load?: () => void;
}

const defaultLoader = <DefaultLoader />;
const defaultError = <DefaultError />;

/** Shows a loader while a request is running, then the content or an error. */
export const FetchDataWrapper = memo(function FetchDataWrapper({ load, ...props }: FetchDataWrapperProps) {
  return load ? <RepeatedRequest {...props} load={load} /> : <SingleRequest {...props} />;
});

function RepeatedRequest({ load, ...props }: ViewProps & Required<Pick<FetchDataWrapperProps, 'load'>>) {
  const { error, loading } = props.fetchState;
  const failure = useRetryOnFailure({ isLoading: !!loading, hasFailed: !!error, load });
  return (
    <RequestView
      {...props}
      key={failure ? 'failed' : 'fine'}
      ErrorComponent={failure && <LoadFailure {...failure} />}
    />
  );
}

function SingleRequest(props: ViewProps) {
  const { error, loading } = props.fetchState;
  // Whether the store still contains the error of an earlier visit to the screen. It is shown until this visit's
  // request starts.
  const [hasOldError, setHasOldError] = useState(Boolean(error));
  if (hasOldError && loading) setHasOldError(false);
  return <RequestView {...props} key={hasOldError ? 'earlier visit' : 'this visit'} />;
}

/** Shows the loader, the content or the error of a request. An error stays until the view is mounted again. */
function RequestView({
  fetchState,
  children,
  LoaderComponent = defaultLoader,
  ErrorComponent = defaultError,
  isAnimated = true,
}: ViewProps) {
  return (
    <ErrorBoundary
      fallback={isAnimated ? <Fade style={commonStyles.flex1}>{ErrorComponent}</Fade> : ErrorComponent}
    >
      {/* Also show the loader while the content loads its own code. */}
      <Suspense fallback={LoaderComponent}>
        <FetchDataComponent fetchState={fetchState} loader={LoaderComponent} isAnimated={isAnimated}>
          {children}
        </FetchDataComponent>
      </Suspense>
    </ErrorBoundary>
  );
}

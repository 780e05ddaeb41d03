import { memo, type ReactElement, type ReactNode, Suspense, useState } from 'react';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { Fade } from '../Fade';
import { DefaultError } from './DefaultError';
import { DefaultLoader } from './DefaultLoader';
import { ErrorBoundary } from './ErrorBoundary';
import { FetchDataComponent, type FetchState } from './FetchDataComponent';
import { LoadFailure } from './LoadFailure';
import { useFailure } from './useFailure';

export type { FetchState };

interface ViewProps {
  fetchState: FetchState;
  /** Shown once there are data. */
  children?: ReactNode;
  LoaderComponent?: ReactElement;
  ErrorComponent?: ReactElement;
  /** Off: the views stand without a container and change without a fade. */
  isAnimated?: boolean;
}

interface FetchDataWrapperProps extends ViewProps {
  /** Asks again after a failure. Without it, the failure stays until the screen is left. */
  load?: () => void;
}

const defaultLoader = <DefaultLoader />;
const defaultError = <DefaultError />;

/** Shows what a request brings: a loader, then the content or an error. */
export const FetchDataWrapper = memo(function FetchDataWrapper({ load, ...props }: FetchDataWrapperProps) {
  return load ? <RepeatedRequest {...props} load={load} /> : <SingleRequest {...props} />;
});

function RepeatedRequest({ load, ...props }: ViewProps & Required<Pick<FetchDataWrapperProps, 'load'>>) {
  const { error, loading } = props.fetchState;
  const failure = useFailure({ isLoading: !!loading, hasFailed: !!error, load });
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
  // The store may still hold the failure of an earlier visit. It counts only until this visit's request starts.
  const [hasOldError, setHasOldError] = useState(Boolean(error));
  if (hasOldError && loading) setHasOldError(false);
  return <RequestView {...props} key={hasOldError ? 'earlier visit' : 'this visit'} />;
}

/** Once there is an error, it stays. */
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
      {/* For content that loads its own code. */}
      <Suspense fallback={LoaderComponent}>
        <FetchDataComponent fetchState={fetchState} loader={LoaderComponent} isAnimated={isAnimated}>
          {children}
        </FetchDataComponent>
      </Suspense>
    </ErrorBoundary>
  );
}

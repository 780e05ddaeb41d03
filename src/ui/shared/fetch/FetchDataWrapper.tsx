import { memo, type ReactElement, type ReactNode, Suspense, useState } from 'react';
import { DefaultError } from './DefaultError';
import { DefaultLoader } from './DefaultLoader';
import { ErrorBoundary } from './ErrorBoundary';
import { FadeIn } from './Fade';
import { FetchDataComponent, type FetchState } from './FetchDataComponent';

export type { FetchState };

export interface FetchDataWrapperProps {
  fetchState: FetchState;
  /** Shown once there are data. */
  children?: ReactNode;
  LoaderComponent?: ReactElement;
  /** Stays until the screen is left. */
  ErrorComponent?: ReactElement;
  /** Off: the views stand without a container and change without a fade. */
  isAnimated?: boolean;
}

const defaultLoader = <DefaultLoader />;
const defaultError = <DefaultError />;

/** Shows what a request brings: a loader, then the content or an error. */
export const FetchDataWrapper = memo(function FetchDataWrapper({
  fetchState,
  children,
  LoaderComponent = defaultLoader,
  ErrorComponent = defaultError,
  isAnimated = true,
}: FetchDataWrapperProps) {
  // The store may still hold the failure of an earlier visit. It counts only until this visit's request starts.
  const [hasOldError, setHasOldError] = useState(Boolean(fetchState.error));
  if (hasOldError && fetchState.loading) setHasOldError(false);

  return (
    <ErrorBoundary
      key={hasOldError ? 'earlier visit' : 'this visit'}
      fallback={isAnimated ? <FadeIn>{ErrorComponent}</FadeIn> : ErrorComponent}
    >
      {/* For content that loads its own code. */}
      <Suspense fallback={LoaderComponent}>
        <FetchDataComponent fetchState={fetchState} loader={LoaderComponent} isAnimated={isAnimated}>
          {children}
        </FetchDataComponent>
      </Suspense>
    </ErrorBoundary>
  );
});

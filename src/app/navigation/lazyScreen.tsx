import { type ComponentType, useCallback, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { getBackoffDelay } from '@/base/backoff';
import { loadWithRetry } from '@/base/loadWithRetry';
import { useTranslation } from '@/i18n/useTranslation';
import { navigationRef } from '@/navigation/navigationService';
import { loadOrRestart } from '@/platform/restart/loadOrRestart';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Typography } from '@/ui/design/theme/Typography';
import { RetryingErrorBoundary } from '@/ui/shared/fetch/RetryingErrorBoundary';
import { PageSpinner } from '@/ui/shared/progress/PageSpinner';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

/** Time before a spinner appears. Most code loads sooner, and a short flash would be distracting. */
const WAITING_MS = 1000;
const MAX_DELAY_MS = 8000;

interface WaitingProps {
  hasFailed: boolean;
  onRetry: () => void;
}

function Waiting({ hasFailed, onRetry }: WaitingProps) {
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLong(true), WAITING_MS);
    return () => clearTimeout(timer);
  }, []);
  if (!isLong) return null;
  if (hasFailed) return <NoCode onRetry={onRetry} />;
  return <PageSpinner />;
}

/**
 * Message for a screen whose code can't be loaded. Without a network, browsers only have the screens that were loaded
 * before.
 */
function NoCode({ onRetry }: Pick<WaitingProps, 'onRetry'>) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceStatus' });
  return <NoScreen title={t('noInternet')} text={t('noInternetDescription')} onRetry={onRetry} />;
}

/** Message for a screen that failed while rendering. */
function BrokenScreen({ onRetry }: Pick<WaitingProps, 'onRetry'>) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  return <NoScreen text={t('somethingWentWrong')} onRetry={onRetry} />;
}

interface NoScreenProps {
  title?: string;
  text: string;
  onRetry: () => void;
}

function NoScreen({ title, text, onRetry }: NoScreenProps) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceStatus' });
  const canLeave = navigationRef.isReady() && navigationRef.canGoBack();
  return (
    <ViewWrapper
      navBar={
        <NavBar title={title} leftComponent={canLeave ? 'backButton' : undefined} hasBorderBottom={false} />
      }
      footer={[{ children: t('actions.retryUpdate'), onPress: onRetry }]}
    >
      <SpokenStatus text={text} style={styles.message}>
        <Typography role={title ? undefined : 'heading'} textAlign="center">
          {text}
        </Typography>
      </SpokenStatus>
    </ViewWrapper>
  );
}

const styles = StyleSheet.create({
  message: { flexGrow: 1, justifyContent: 'center' },
});

// biome-ignore lint/suspicious/noExplicitAny: each screen has its own props
type Screen = ComponentType<any>;
type Load = () => Promise<Screen>;

const loadedScreens = new WeakMap<Load, Screen>();

export async function preloadScreen(load: Load): Promise<void> {
  if (!loadedScreens.has(load)) loadedScreens.set(load, await load());
}

/**
 * A screen whose code is loaded when it first opens:
 *     lazyScreen(async () => (await import('@/help/Help')).Help)
 * React's own `lazy` isn't used, because it keeps its placeholder visible for at least 300 ms.
 */
export function lazyScreen<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
): ComponentType<Props> {
  const getLoaded = (): ComponentType<Props> | undefined => loadedScreens.get(load);
  // biome-ignore lint/correctness/noComponentHookFactories: called once per screen, when the table of screens is created
  return function LazyScreen(props: Props) {
    const [Screen, setScreen] = useState(getLoaded);
    const [failures, setFailures] = useState(0);
    const isLoaded = !!Screen;
    const tryOnce = useCallback(async () => {
      try {
        await loadWithRetry(
          loadOrRestart(() => preloadScreen(load)),
          1,
        );
        setScreen(getLoaded);
      } catch {
        setFailures((count) => count + 1);
      }
    }, []);
    useEffect(() => {
      if (isLoaded) return;
      if (!failures) return void tryOnce();
      const delay = getBackoffDelay({ attempt: failures - 1, maxDelay: MAX_DELAY_MS });
      const timer = setTimeout(tryOnce, delay);
      return () => clearTimeout(timer);
    }, [isLoaded, failures, tryOnce]);
    if (!Screen) return <Waiting hasFailed={failures > 0} onRetry={tryOnce} />;
    return (
      <RetryingErrorBoundary renderFailure={(tryAgain) => <BrokenScreen onRetry={tryAgain} />}>
        <Screen {...props} />
      </RetryingErrorBoundary>
    );
  };
}

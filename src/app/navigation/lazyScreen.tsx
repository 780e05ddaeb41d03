import { type ComponentType, useCallback, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { getBackoffDelay } from '@/base/backoff';
import { loadPatiently } from '@/base/loadPatiently';
import { useTranslation } from '@/i18n/useTranslation';
import { navigationRef } from '@/navigation/navigationService';
import { neededCode } from '@/platform/restart/neededCode';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Typography } from '@/ui/design/theme/Typography';
import { Guarded } from '@/ui/shared/fetch/Guarded';
import { PageSpinner } from '@/ui/shared/progress/PageSpinner';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

/** Code mostly comes sooner, and a flash would only disturb. */
const WAITING_MS = 1000;
const MAX_DELAY_MS = 8000;

interface WaitingProps {
  hasFailed: boolean;
  onTryAgain: () => void;
}

function Waiting({ hasFailed, onTryAgain }: WaitingProps) {
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLong(true), WAITING_MS);
    return () => clearTimeout(timer);
  }, []);
  if (!isLong) return null;
  if (hasFailed) return <NoCode onTryAgain={onTryAgain} />;
  return <PageSpinner />;
}

/** A browser without a network has only the screens that it has loaded before. */
function NoCode({ onTryAgain }: Pick<WaitingProps, 'onTryAgain'>) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceStatus' });
  return <NoScreen title={t('noInternet')} text={t('noInternetDescription')} onTryAgain={onTryAgain} />;
}

/** Stands in the place of a screen that can't be drawn. */
function BrokenScreen({ onTryAgain }: Pick<WaitingProps, 'onTryAgain'>) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  return <NoScreen text={t('somethingWentWrong')} onTryAgain={onTryAgain} />;
}

interface NoScreenProps {
  title?: string;
  text: string;
  onTryAgain: () => void;
}

function NoScreen({ title, text, onTryAgain }: NoScreenProps) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceStatus' });
  const canLeave = navigationRef.isReady() && navigationRef.canGoBack();
  return (
    <ViewWrapper
      navBar={
        <NavBar title={title} leftComponent={canLeave ? 'backButton' : undefined} hasBorderBottom={false} />
      }
      footer={[{ children: t('actions.retryUpdate'), onPress: onTryAgain }]}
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

// biome-ignore lint/suspicious/noExplicitAny: each screen has properties of its own
type Screen = ComponentType<any>;
type Load = () => Promise<Screen>;

/** Screens that are there, by what loads them. */
const loadedScreens = new WeakMap<Load, Screen>();

/** Loads the code of a `lazyScreen` before it opens, which then shows at once. */
export async function preloadScreen(load: Load): Promise<void> {
  if (!loadedScreens.has(load)) loadedScreens.set(load, await load());
}

/**
 * A screen whose code is loaded when it first opens:
 *
 *     lazyScreen(async () => (await import('@/help/Help')).Help)
 *
 * React's own `lazy` would show it 300 ms late: so long React leaves in place what it has shown meanwhile.
 */
export function lazyScreen<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
): ComponentType<Props> {
  const getLoaded = (): ComponentType<Props> | undefined => loadedScreens.get(load);
  // biome-ignore lint/correctness/noComponentHookFactories: each is made once, in a table of screens
  return function LazyScreen(props: Props) {
    const [Screen, setScreen] = useState(getLoaded);
    const [failures, setFailures] = useState(0);
    const isLoaded = !!Screen;
    const tryOnce = useCallback(async () => {
      try {
        await loadPatiently(
          neededCode(() => preloadScreen(load)),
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
    if (!Screen) return <Waiting hasFailed={failures > 0} onTryAgain={tryOnce} />;
    return (
      <Guarded drawFailure={(tryAgain) => <BrokenScreen onTryAgain={tryAgain} />}>
        <Screen {...props} />
      </Guarded>
    );
  };
}

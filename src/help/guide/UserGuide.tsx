import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { Errors, getPromiseError } from '@/base/errors';
import { systemLog } from '@/base/log';
import { wait } from '@/base/wait';
import { useTranslation } from '@/i18n/useTranslation';
import { pdfDocuments } from '@/platform/documents';
import { openLink } from '@/platform/links/openLink';
import { shareSheet } from '@/platform/share';
import { useAppSelector } from '@/state/access/hooks';
import { modelsSelector } from '@/state/device/selectors';
import { Button } from '@/ui/design/controls/Button';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { FetchDataWrapper, type FetchState } from '@/ui/shared/fetch/FetchDataWrapper';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { getGuideFileName } from './guideFile';

/** Delay before the PDF viewer opens. During the screen's transition, it would open with a stutter. */
const OPENING_MS = 1000;

/** Time limit for loading. Large guides may take long on a slow connection, but the user must not wait forever. */
const PATIENCE_MS = 120_000;

/** Appliance whose guide opens by default. */
const DEFAULT_MODEL = 'TP21-6-WIFI';

interface Props {
  /** Web address of an appliance's guide. */
  route: { params?: { userGuide?: string } };
}

export function UserGuide({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'userGuide' });
  const fallback = useAppSelector((state) => modelsSelector(state)[DEFAULT_MODEL]?.user_guide);
  const url = route.params?.userGuide ?? fallback ?? '';
  const { guide, load } = useGuide(url);
  /** The file that the user can't read in the app. */
  const [unreadableFile, setUnreadableFile] = useState<string>();

  function share() {
    if (!guide.data) return;
    shareSheet
      .shareFile({
        url: guide.data,
        name: getGuideFileName(url),
        type: 'application/pdf',
        title: t('shareTitle'),
        subject: t('shareSubject'),
      })
      .catch((error: Error) => systemLog.error('Share error:', error.message));
  }
  return (
    <ViewWrapper
      navBar={
        <NavBar
          title={t('title')}
          leftComponent="backButton"
          rightComponent={{ icon: 'share', accessibilityLabel: t('shareTitle'), onPress: share }}
          hasBorderBottom={false}
        />
      }
      hasPaddingForChildren={false}
      isScrollable={false}
    >
      <FetchDataWrapper fetchState={guide} load={load} LoaderComponent={<UserGuideLoader />}>
        {pdfDocuments.DocumentView && guide.data !== unreadableFile ? (
          <pdfDocuments.DocumentView
            file={guide.data ?? ''}
            title={t('title')}
            onUnreadable={() => setUnreadableFile(guide.data)}
          />
        ) : (
          <OwnViewer file={guide.data ?? ''} url={url} />
        )}
      </FetchDataWrapper>
    </ViewWrapper>
  );
}

/** Loads the guide, and returns the state of the download. `guide.data` is the location of the loaded file. */
function useGuide(url: string) {
  const [guide, setGuide] = useState<FetchState & { data?: string }>({ loading: true });
  const [attempt, setAttempt] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt loads the guide again
  useEffect(() => {
    let isCurrent = true;
    const updateGuide = (state: typeof guide) => isCurrent && setGuide(state);
    const fetching = url
      ? pdfDocuments.fetchDocument({ url, fileName: getGuideFileName(url) })
      : Promise.reject(Errors.App.InvalidResponse);
    const fail = (error: unknown) => {
      systemLog.error('The guide did not load:', error);
      updateGuide({ error: getPromiseError(error) });
    };
    const limit = setTimeout(fail, PATIENCE_MS, Errors.RequestTimedOut);
    Promise.all([fetching, wait(OPENING_MS)])
      .then(([data]) => updateGuide({ data }), fail)
      .finally(() => clearTimeout(limit));
    return () => {
      isCurrent = false;
      clearTimeout(limit);
    };
  }, [url, attempt]);
  function load() {
    setGuide({ loading: true });
    setAttempt(attempt + 1);
  }
  return { guide, load };
}

/**
 * Shows a guide that the user can't read in the app in the phone's viewer. Opens the viewer once automatically, and then
 * whenever the user presses the button.
 */
function OwnViewer({ file, url }: { file: string; url: string }) {
  const { t } = useTranslation('screens', { keyPrefix: 'userGuide' });
  const styles = useStyles();
  const isFocused = useIsFocused();
  async function open() {
    // If no app can open the file, open its web address in the browser.
    if (!(await pdfDocuments.openDocument({ file, title: t('title') }))) openLink(url);
  }
  const openIfFocused = useEffectEvent(() => {
    if (isFocused) open();
  });
  useEffect(() => openIfFocused(), []);
  return (
    <View style={styles.page}>
      <DeprecatedIcon name="userGuide" size={80} color="text" />
      <Button variant="primary" onPress={open} style={styles.button}>
        {t('title')}
      </Button>
    </View>
  );
}

const PAGE_HEIGHT = 499;

function UserGuideLoader() {
  const styles = useStyles();
  const { deviceWidth, scaledWidth } = useTheme().dimensions;
  const paper = { width: deviceWidth, height: scaledWidth(PAGE_HEIGHT), hasPadding: false };
  return (
    <SkeletonLoader>
      <ScrollView contentContainerStyle={styles.pages}>
        <Loader variant="content" {...paper} />
        <Loader variant="content" {...paper} />
      </ScrollView>
    </SkeletonLoader>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.l, padding: spacing.sm },
  button: { alignSelf: 'stretch' },
  pages: { gap: spacing.s },
}));

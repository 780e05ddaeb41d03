import { memo, useEffect, useState } from 'react';
import { View } from 'react-native';
import { isWebsitePage } from '@/base/websitePages';
import { WebView } from '@/platform/webView';
import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { ContactUsLoader } from '@/ui/shared/contact/ContactUsLoader';
import { Fade } from '@/ui/shared/Fade';
import { DefaultError } from '@/ui/shared/fetch/DefaultError';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { WebViewLoader } from './WebViewLoader';

/** Delay before the page is loaded, so that nothing is loaded for a user who leaves at once. */
export const PAGE_DELAY_MS = 500;

interface WebViewParams {
  title?: string;
  url?: string;
}

/** Shows a page of the maker's website. */
export const WebViewScreen = memo(function WebViewScreen({ route }: { route: { params?: WebViewParams } }) {
  const { title, url = '' } = route.params ?? {};
  return (
    <ViewWrapper
      navBar={<NavBar title={title} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      isScrollable={false}
      // Add no space above the keyboard: the page itself has enough space around its fields.
      keyboardVerticalOffset={0}
    >
      {isWebsitePage(url) ? <Page title={title} url={url} /> : <DefaultError />}
      <ScreenFooter />
    </ViewWrapper>
  );
});

function Page({ title, url }: Required<Pick<WebViewParams, 'url'>> & WebViewParams) {
  const [isShown, setShown] = useState(false);
  const [isLoading, setLoading] = useState(true);
  // If the page couldn't be loaded, it shows an error itself, but doesn't retry. So reload it once the phone is online.
  const isOffline = useAppSelector(isInternetReachableSelector) === false;
  const [tries, setTries] = useState(0);
  const [isMissing, setMissing] = useState(false);
  if (isMissing && !isOffline) {
    setMissing(false);
    setTries(tries + 1);
  }
  function endLoading() {
    setLoading(false);
    setMissing(isOffline);
  }
  useEffect(() => {
    const timer = setTimeout(() => setShown(true), PAGE_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  return (
    <>
      {isShown && (
        <View style={{ flex: isLoading ? 0 : 1 }}>
          <WebView key={tries} url={url} title={title} onLoadEnd={endLoading} />
        </View>
      )}
      {isLoading && (
        <Fade only="out" style={commonStyles.flex1}>
          {title?.toLowerCase() === 'contact us' ? <ContactUsLoader /> : <WebViewLoader />}
        </Fade>
      )}
    </>
  );
}

import { WebView as LibraryView } from 'react-native-webview';
import { openLink } from '@/platform/links/openLink';
import type { WebViewComponent } from './types';

const ANY_ADDRESS = ['*'];

/**
 * Whether an address opens inside the web page's view. Other addresses, for emails, calls or other apps, are passed to
 * the phone.
 */
function staysInPage(address: string, page: string): boolean {
  return /^(https|about|blob|data):/i.test(address) || address.startsWith(`${new URL(page).origin}/`);
}

export const WebView: WebViewComponent = ({ url, title, onLoadEnd }) => (
  <LibraryView
    source={{ uri: url }}
    // Allow all addresses. For those that aren't allowed here, the library asks Android whether an app can open them,
    // and Android wrongly says no for emails and calls.
    originWhitelist={ANY_ADDRESS}
    onShouldStartLoadWithRequest={({ url: address }) => {
      if (staysInPage(address, url)) return true;
      openLink(address);
      return false;
    }}
    accessibilityLabel={title}
    onLoadEnd={onLoadEnd}
  />
);

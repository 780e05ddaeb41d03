import { WebView as LibraryView } from 'react-native-webview';
import { openLink } from '@/platform/links/openLink';
import type { WebViewComponent } from './types';

const ANY_ADDRESS = ['*'];

/** Addresses of other kinds, for mail, calls or other apps, leave the page and go to the phone. */
function staysInPage(address: string, page: string): boolean {
  return /^(https|about|blob|data):/i.test(address) || address.startsWith(`${new URL(page).origin}/`);
}

export const WebView: WebViewComponent = ({ url, title, onLoadEnd }) => (
  <LibraryView
    source={{ uri: url }}
    // The library's own list asks Android first whether an app takes the address, and hears "no" of mail and calls.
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

import { WebView as LibraryView } from 'react-native-webview';
import type { WebViewComponent } from './types';

/** Addresses of other kinds, for mail, calls or other apps, leave the page and go to the phone. */
const getOrigins = (url: string) => ['https://*', new URL(url).origin];

export const WebView: WebViewComponent = ({ url, title, onLoadEnd }) => (
  <LibraryView
    source={{ uri: url }}
    originWhitelist={getOrigins(url)}
    accessibilityLabel={title}
    onLoadEnd={onLoadEnd}
  />
);

import type { WebViewComponent } from './types';

export const WebView: WebViewComponent = ({ url, title, onLoadEnd }) => (
  <iframe
    src={url}
    title={title}
    // The page may do everything but take the app's place.
    sandbox="allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox"
    onLoad={onLoadEnd}
    style={{ flex: 1, width: '100%', border: 'none' }}
  />
);

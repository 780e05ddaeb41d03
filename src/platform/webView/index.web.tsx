import type { WebViewComponent } from './types';

export const WebView: WebViewComponent = ({ url, title, onLoadEnd }) => (
  <iframe
    src={url}
    title={title}
    // Allow everything except replacing the app's own page.
    sandbox="allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox"
    onLoad={onLoadEnd}
    style={{ flex: 1, width: '100%', border: 'none' }}
  />
);

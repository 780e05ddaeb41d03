import type { ComponentType } from 'react';

interface WebViewProps {
  url: string;
  /** Name of the page for screen readers. */
  title?: string;
  /** Called when the page has loaded, or shows its own error. */
  onLoadEnd: () => void;
}

/** Shows a web page within a screen, and fills the available space. */
export type WebViewComponent = ComponentType<WebViewProps>;

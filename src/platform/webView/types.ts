import type { ComponentType } from 'react';

interface WebViewProps {
  url: string;
  /** What a screen reader calls the page. */
  title?: string;
  /** The page is there, or has failed and says so itself. */
  onLoadEnd: () => void;
}

/** Shows a page of the web inside a screen, and takes all the room there is. */
export type WebViewComponent = ComponentType<WebViewProps>;

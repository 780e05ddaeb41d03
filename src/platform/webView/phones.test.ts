import type { WebViewProps } from 'react-native-webview';
import { expect, test, vi } from 'vitest';
import { openLink } from '@/platform/links/openLink';
import { WebView } from './index.tsx';

vi.mock('react-native-webview', () => ({ WebView: 'WebView' }));
vi.mock('@/platform/links/openLink', () => ({ openLink: vi.fn() }));

test.each([
  ['https://www.example.com/help', true],
  ['https://elsewhere.example/video', true],
  ['http://localhost:4010/contact', true],
  ['about:srcdoc', true],
  ['http://localhost:40100/', false],
  ['mailto:support@torvel.example', false],
  ['tel:8005550142', false],
])('a link to %s opens inside the app: %s', (url, stays) => {
  const view = (WebView as (props: object) => { props: WebViewProps })({ url: 'http://localhost:4010/help' });
  expect(view.props.onShouldStartLoadWithRequest?.({ url } as never)).toBe(stays);
  expect(vi.mocked(openLink).mock.calls).toEqual(stays ? [] : [[url]]);
  vi.mocked(openLink).mockClear();
});

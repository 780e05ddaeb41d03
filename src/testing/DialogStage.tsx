import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { expect, vi } from 'vitest';
import { modalPortalComponents } from '@/app/dialogs/modalPortalComponents';
import { LazySheet } from '@/ui/design/controls/drawer/lazySheet';
import type { ModalName } from '@/ui/shared/modal/dialogProps';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { ModalHost } from '@/ui/shared/modal/ModalHost';
import type { startTestStore } from './testStore';

interface Props {
  store: ReturnType<typeof startTestStore>['store'];
  children?: ReactNode;
}

/**
 * Loads the code of dialogs before the tests start. The first dialog takes long on a busy machine, and a test would
 * time out.
 */
export const preloadDialogs = (...names: ModalName[]) =>
  Promise.all(names.map((name) => modalPortalComponents[name]()));

// Load the dialogs that most views can open.
await Promise.all([LazySheet.preload(), preloadDialogs('InfoModal', 'InfoDrawer')]);

/** Closes all dialogs. Call it at the end of a test, otherwise they also cover the next test's screen. */
export async function closeDialogs(): Promise<void> {
  dialogs.hideAll();
  await vi.waitFor(() => expect(dialogs.getListed()).toEqual([]));
}

/** Renders a view, or an empty page, with the app's dialogs. */
export const DialogStage = ({ store, children = <View style={{ flex: 1 }} /> }: Props) => (
  <Provider store={store}>
    <ModalHost components={modalPortalComponents}>{children}</ModalHost>
  </Provider>
);

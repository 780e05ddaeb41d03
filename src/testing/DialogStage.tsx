import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { expect, vi } from 'vitest';
import { modalPortalComponents } from '@/app/dialogs/modalPortalComponents';
import { LateSheet } from '@/ui/design/controls/drawer/lateSheet';
import type { ModalName } from '@/ui/shared/modal/dialogProps';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { ModalHost } from '@/ui/shared/modal/ModalHost';
import type { startTestStore } from './testStore';

interface Props {
  store: ReturnType<typeof startTestStore>['store'];
  children?: ReactNode;
}

/** Loads the code of dialogs before the tests' patience counts: a busy machine takes long for the first. */
export const preloadDialogs = (...names: ModalName[]) =>
  Promise.all(names.map((name) => modalPortalComponents[name]()));

// What most views can open.
await Promise.all([LateSheet.preload(), preloadDialogs('InfoModal', 'InfoDrawer')]);

/** For the end of a test: the next one's screen would show them, too. */
export async function closeDialogs(): Promise<void> {
  dialogs.hideAll();
  await vi.waitFor(() => expect(dialogs.getListed()).toEqual([]));
}

/** A view, or an empty page, over which the app's dialogs open. */
export const DialogStage = ({ store, children = <View style={{ flex: 1 }} /> }: Props) => (
  <Provider store={store}>
    <ModalHost components={modalPortalComponents}>{children}</ModalHost>
  </Provider>
);

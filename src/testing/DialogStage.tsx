import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { modalPortalComponents } from '@/app/dialogs/modalPortalComponents';
import { ModalHost } from '@/ui/shared/modal/ModalHost';
import type { startTestStore } from './testStore';

interface Props {
  store: ReturnType<typeof startTestStore>['store'];
  children?: ReactNode;
}

/** A view, or an empty page, over which the app's dialogs open. */
export const DialogStage = ({ store, children = <View style={{ flex: 1 }} /> }: Props) => (
  <Provider store={store}>
    <ModalHost components={modalPortalComponents}>{children}</ModalHost>
  </Provider>
);

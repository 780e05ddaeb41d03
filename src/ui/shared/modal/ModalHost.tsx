import { NavigationContainerRefContext } from '@react-navigation/native';
import {
  Component,
  memo,
  type ReactElement,
  type ReactNode,
  Suspense,
  useCallback,
  useEffect,
  useState,
  useSyncExternalStore,
} from 'react';
import { StyleSheet } from 'react-native';
import { navigationRef } from '@/navigation/navigationService';
import { BackLayer } from '@/platform/backButton/types';
import { sentryCaptureException } from '@/platform/crashReporting';
import { Coverable } from '@/ui/design/controls/drawer/Coverable';
import { DialogHideContext } from '@/ui/design/controls/drawer/dialogHide';
import { BackLayerContext } from '@/ui/design/controls/drawer/escape';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { TopLayer } from '@/ui/design/controls/drawer/TopLayer';
import { closeByUser } from '@/ui/design/controls/presses';
import { DialogFrame } from './DialogFrame';
import type { DialogComponents } from './dialogComponents';
import { dialogs, type ListedDialog, type RenderDialog } from './dialogs';

interface Props {
  components: DialogComponents;
  /** The app's screens. */
  children: ReactNode;
}

/** Renders the app's screens. Above them are the drawers that screens open, and on top the dialogs. Mounted once. */
export function ModalHost({ components, children }: Props) {
  const listed = useSyncExternalStore(dialogs.subscribe, dialogs.getListed, dialogs.getListed);
  const top = listed.findLastIndex(({ phase }) => phase === 'open');
  return (
    // Let dialogs and drawers navigate, although they are outside of the navigators.
    <NavigationContainerRefContext value={navigationRef}>
      <Coverable isCovered={top >= 0} style={styles.screens}>
        <OverlayHost>{children}</OverlayHost>
      </Coverable>
      {[false, true].map((isOverWindow) => {
        const inLayer = listed.filter((dialog) => dialog.isOverWindow === isOverWindow);
        if (!inLayer.length) return null;
        return (
          <TopLayer
            key={String(isOverWindow)}
            isOverWindow={isOverWindow}
            isHidden={isOverWindow && inLayer.length < listed.length}
          >
            {inLayer.map((dialog) => (
              <DialogBoundary key={dialog.modalID} modalID={dialog.modalID}>
                {dialog.phase !== 'gone' && (
                  <Dialog {...{ dialog, components }} isCovered={listed.indexOf(dialog) < top} />
                )}
              </DialogBoundary>
            ))}
          </TopLayer>
        );
      })}
    </NavigationContainerRefContext>
  );
}

interface DialogProps {
  dialog: ListedDialog;
  components: DialogComponents;
  isCovered: boolean;
}

const Dialog = memo(function Dialog({ dialog, components, isCovered }: DialogProps) {
  const { modalID, renderDialog, phase } = dialog;
  const { kind, ...options } = dialog.options;
  const hide = useCallback(() => dialogs.close(modalID), [modalID]);
  const content = useContent(renderDialog, components);
  if (!content) return null;
  return (
    // Needed because the first dialog loads its libraries only when it opens.
    <Suspense>
      <BackLayerContext value={BackLayer.Dialog}>
        <DialogHideContext value={hide}>
          <Coverable isCovered={isCovered} style={styles.dialog}>
            <OverlayHost isOverWindow={false}>
              <DialogFrame
                {...options}
                isAutoOpened={kind === 'mustRead' || kind === 'optional'}
                isOpen={phase !== 'leaving'}
                isCovered={isCovered}
                onClose={() => closeByUser(hide)}
              >
                <Opened modalID={modalID} />
                {content}
              </DialogFrame>
            </OverlayHost>
          </Coverable>
        </DialogHideContext>
      </BackLayerContext>
    </Suspense>
  );
});

/**
 * Returns the content of a dialog, or undefined while its code is loading. Doesn't use Suspense, because React would
 * show the content 300 ms late.
 */
function useContent(render: RenderDialog, components: DialogComponents): ReactElement | null | undefined {
  const [rendered] = useState(() => render(components));
  const [content, setContent] = useState(rendered instanceof Promise ? undefined : rendered);
  const [failure, setFailure] = useState<{ error: unknown }>();
  useEffect(() => {
    if (rendered instanceof Promise) rendered.then(setContent, (error) => setFailure({ error }));
  }, [rendered]);
  if (failure) throw failure.error;
  return content;
}

/**
 * Reports when the dialog's code has loaded and the dialog is rendered. Until then, the user can still use the screen
 * below.
 */
function Opened({ modalID }: { modalID: string }) {
  useEffect(() => dialogs.opened(modalID), [modalID]);
  return null;
}

interface BoundaryProps {
  modalID: string;
  children: ReactNode;
}

/**
 * Removes a dialog that fails to render, and informs the code that opened it. Stays mounted longer than the dialog,
 * because callbacks can also fail while the dialog is unmounted.
 */
class DialogBoundary extends Component<BoundaryProps, { hasFailed: boolean }> {
  static getDerivedStateFromError = () => ({ hasFailed: true });

  override state = { hasFailed: false };

  override componentDidCatch(error: unknown) {
    sentryCaptureException({ error, tags: { functionName: 'ModalHost' } });
    dialogs.failed(this.props.modalID);
  }

  override render() {
    return !this.state.hasFailed && this.props.children;
  }
}

const styles = StyleSheet.create({
  screens: { flex: 1 },
  dialog: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
});

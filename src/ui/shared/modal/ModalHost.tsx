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
import { closeByHand } from '@/ui/design/controls/presses';
import { DialogFrame } from './DialogFrame';
import type { DialogComponents } from './dialogComponents';
import { type Draw, dialogs, type OpenDialog } from './dialogs';

interface Props {
  /** The code of every dialog that is shown by name. */
  components: DialogComponents;
  /** The screens. */
  children: ReactNode;
}

/** Draws the screens, above them the drawers that they open themselves, and on top the dialogs. The app has one. */
export function ModalHost({ components, children }: Props) {
  const listed = useSyncExternalStore(dialogs.subscribe, dialogs.getListed, dialogs.getListed);
  const top = listed.findLastIndex(({ phase }) => phase === 'open');
  return (
    // Dialogs and drawers lie outside of the navigators, and navigate all the same.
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
  dialog: OpenDialog;
  components: DialogComponents;
  isCovered: boolean;
}

const Dialog = memo(function Dialog({ dialog, components, isCovered }: DialogProps) {
  const { modalID, draw, phase } = dialog;
  const { kind, ...options } = dialog.options;
  const hide = useCallback(() => dialogs.close(modalID), [modalID]);
  const content = useContent(draw, components);
  if (!content) return null;
  return (
    // The first drawer also brings the libraries of its sheet.
    <Suspense>
      <BackLayerContext value={BackLayer.Dialog}>
        <DialogHideContext value={hide}>
          <Coverable isCovered={isCovered} style={styles.dialog}>
            <OverlayHost isOverWindow={false}>
              <DialogFrame
                {...options}
                isUnasked={kind === 'unasked' || kind === 'offered'}
                isOpen={phase !== 'leaving'}
                isCovered={isCovered}
                onClose={() => closeByHand(hide)}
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

/** What React itself waits for, it shows 300 ms late. */
function useContent(draw: Draw, components: DialogComponents): ReactElement | null | undefined {
  const [drawn] = useState(() => draw(components));
  const [content, setContent] = useState(drawn instanceof Promise ? undefined : drawn);
  const [failure, setFailure] = useState<{ error: unknown }>();
  useEffect(() => {
    if (drawn instanceof Promise) drawn.then(setContent, (error) => setFailure({ error }));
  }, [drawn]);
  if (failure) throw failure.error;
  return content;
}

/** Tells that the code of the dialog beside it is there. Until then the user goes on with what lies below. */
function Opened({ modalID }: { modalID: string }) {
  useEffect(() => dialogs.opened(modalID), [modalID]);
  return null;
}

interface BoundaryProps {
  modalID: string;
  children: ReactNode;
}

/**
 * A dialog that fails goes alone, and the caller that waits for it goes on. The boundary outlives the dialog, whose last calls,
 * as it goes away, can fail too.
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

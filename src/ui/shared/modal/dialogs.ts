import type { ReactElement } from 'react';
import { Keyboard, Platform } from 'react-native';
import { blockLastControlUntil, markDialogClosed, markDialogOpened } from '@/ui/design/controls/presses';
import type { DialogComponents } from './dialogComponents';

/** Decides whether a dialog is closed when a link or a notification opens a page below it. */
export type DialogKind =
  /** Opened by the user. Can be closed, because nothing is lost. */
  | 'opened'
  /** Opened by the user. Stays, because closing it would lose the user's input, or the cook that starts after it. */
  | 'kept'
  /** Opens automatically, maybe over a button that the user is about to press. Stays until the user has read it. */
  | 'mustRead'
  /** Opens automatically, but needn't be read. Can be closed. */
  | 'optional';

export type DialogAnimation = 'zoom' | 'fade' | 'slide';

/** Duration of a dialog's opening and closing animations, in ms. */
export const DIALOG_ANIMATION_MS = 250;

/** Options of a dialog. When they are merged with default options, an undefined value replaces the default. */
export interface DialogOptions {
  entering?: DialogAnimation;
  /** Animation with which the dialog disappears. If undefined, it disappears at once. */
  exiting?: DialogAnimation;
  /** Minimum time in ms that a closed dialog stays mounted, for content with its own animation. */
  animationOutTiming?: number;
  /** Direction in which the user can swipe the dialog away. */
  swipeDirection?: 'down';
  hideBackdrop?: boolean;
  /** Called when the user presses beside the dialog. By default, this closes the dialog. */
  onBackdropPress?: () => void;
  /** Called when the user presses the phone's back button. By default, this closes the dialog. */
  onBackButtonPress?: () => void;
  /** Whether the dialog renders its own backdrop. */
  isCustom?: boolean;
  /** Default: "opened". */
  kind?: DialogKind;
}

export interface CloseResult {
  /** Id of the dialog if other code has closed it. Undefined if the user or the dialog itself has closed it. */
  data?: string;
  /** True if the dialog couldn't be rendered, or failed while it was open. */
  failed?: boolean;
}

export interface ShownDialog {
  modalID: string;
  /** Always resolves when the dialog has closed, for whatever reason. */
  promise: Promise<CloseResult>;
}

/** Creates the content of a dialog. Called once per dialog. Returns a promise if the code must be loaded first. */
export type RenderDialog = (components: DialogComponents) => ReactElement | null | Promise<ReactElement>;

export interface ListedDialog {
  modalID: string;
  renderDialog: RenderDialog;
  options: DialogOptions;
  /**
   * "waiting" while the dialog's code is loading, "leaving" while the dialog disappears, "gone" while its views are
   * unmounted.
   */
  phase: 'waiting' | 'open' | 'leaving' | 'gone';
  /** iOS only: whether the dialog is in the upper layer, above everything that the system shows over the app. */
  isOverWindow: boolean;
  resolveClosed: (result: CloseResult) => void;
}

/** All dialogs, from bottom to top. */
let listed: readonly ListedDialog[] = [];
let isOverWindow = true;
let lastId = 0;
const listeners = new Set<() => void>();

function setListed(next: readonly ListedDialog[]): void {
  listed = next;
  for (const listener of listeners) listener();
}

const find = (modalID: string) => listed.find((dialog) => dialog.modalID === modalID);

const setPhase = (modalID: string, phase: ListedDialog['phase']): void =>
  setListed(listed.map((dialog) => (dialog.modalID === modalID ? { ...dialog, phase } : dialog)));

function remove({ modalID, resolveClosed }: ListedDialog, result: CloseResult): void {
  setPhase(modalID, 'gone');
  resolveClosed(result);
  setTimeout(() => setListed(listed.filter((dialog) => dialog.modalID !== modalID)));
}

function show(renderDialog: RenderDialog, options: DialogOptions = {}): ShownDialog {
  lastId += 1;
  const modalID = `dialog-${lastId}`;
  let resolveClosed: ListedDialog['resolveClosed'] = () => undefined;
  const promise = new Promise<CloseResult>((resolve) => {
    resolveClosed = resolve;
  });
  if (Platform.OS !== 'web') Keyboard.dismiss();
  // Open the dialog in the upper layer only if all other dialogs are there, too. The whole upper layer is hidden while
  // the lower one has a dialog.
  const isHigh = isOverWindow && listed.every((dialog) => dialog.isOverWindow);
  setListed([
    ...listed,
    { modalID, renderDialog, options, phase: 'waiting', isOverWindow: isHigh, resolveClosed },
  ]);
  // Until the dialog has closed, ignore further presses on the control that opened it. A browser may take seconds to
  // load the dialog's code, and users press again meanwhile.
  if (!isAutoOpened(options)) blockLastControlUntil(promise);
  return { modalID, promise };
}

const isAutoOpened = ({ kind }: DialogOptions) => kind === 'mustRead' || kind === 'optional';

const hidesForNavigation = ({ kind = 'opened' }: DialogOptions) => kind === 'opened' || kind === 'optional';

const isLoadingOrOpen = (dialog?: ListedDialog): dialog is ListedDialog =>
  dialog?.phase === 'waiting' || dialog?.phase === 'open';

function close(modalID: string, result: CloseResult = {}): void {
  const dialog = find(modalID);
  if (!isLoadingOrOpen(dialog)) return;
  if (dialog === listed.findLast(({ phase }) => phase === 'open')) markDialogClosed();
  const { exiting, animationOutTiming = 0 } = dialog.options;
  setPhase(modalID, 'leaving');
  setTimeout(() => remove(dialog, result), Math.max(animationOutTiming, exiting ? DIALOG_ANIMATION_MS : 0));
}

const hide = (modalID: string): void => close(modalID, { data: modalID });

/**
 * The open dialogs, the latest on top. They are above every screen and stay open when the user navigates. Most code
 * opens them by name, through `modalPortal`. `ModalHost` renders them.
 */
export const dialogs = {
  /** Opens a dialog. Returns before anything is rendered, even if `ModalHost` isn't mounted yet. */
  show,
  hide,
  hideAll() {
    for (const { modalID } of listed) hide(modalID);
  },
  /** Closes dialogs before a link or a notification opens a page below them. `DialogKind` decides which ones stay. */
  hideForNavigation() {
    for (const { modalID, options } of listed) if (hidesForNavigation(options)) hide(modalID);
  },
  /**
   * On iOS, dialogs have their own layer above everything that the system shows over the app. A dialog that opens a
   * system view, such as the picture picker, must switch this layer off while it is mounted. Has no effect on other
   * platforms.
   */
  setFullWindowOverlay(isOn: boolean) {
    if (Platform.OS !== 'ios') return;
    isOverWindow = isOn;
    // Move only the top dialog to the lower layer. A dialog that changes its layer is mounted again and loses the
    // user's input.
    const top = isOn ? undefined : listed.findLast(isLoadingOrOpen);
    setListed(listed.map((dialog) => (dialog === top ? { ...dialog, isOverWindow } : dialog)));
  },

  /** Called by `ModalHost` when the user or the dialog itself closes the dialog. */
  close: (modalID: string) => close(modalID),
  opened(modalID: string) {
    if (find(modalID)?.phase !== 'waiting') return;
    markDialogOpened();
    setPhase(modalID, 'open');
  },
  failed(modalID: string) {
    const dialog = find(modalID);
    if (isLoadingOrOpen(dialog)) remove(dialog, { data: modalID, failed: true });
  },
  getListed: () => listed,
  subscribe(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};

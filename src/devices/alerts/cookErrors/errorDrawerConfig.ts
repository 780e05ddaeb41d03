import type { DialogProps, ModalName } from '@/ui/shared/modal/dialogProps';
import type { DialogOptions, ShownDialog } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

export type ErrorDrawerConfig = {
  [Name in ModalName]: { drawerName: Name; props: DialogProps[Name] };
}[ModalName];

export type InfoContents = DialogProps['InfoDrawer'];

export const toInfoDrawer = (props: InfoContents): ErrorDrawerConfig => ({ drawerName: 'InfoDrawer', props });

export function showErrorDrawer(
  { drawerName, props }: ErrorDrawerConfig,
  options?: DialogOptions,
): ShownDialog {
  // These casts are safe: the props always match the name, but TypeScript can't check that for a union.
  return modalPortal.show(drawerName as 'InfoDrawer', props as InfoContents, options);
}

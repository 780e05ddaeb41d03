/*
 * Turns the key of a pressed row into the dialog to open for a device. The drawer helper opens a
 * drawer for three keys and ignores the others, while the modal helper sends every key except
 * `LeaveCook` to one shared modal, with the key as its variant.
 */
import { CookControlMoreListEnum as Key } from '@/devices/sharing/cookControlMoreList';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

interface Row {
  key: Key;
  deviceId: string;
}

export function showCookControlMoreDrawerHelper({ key, deviceId }: Row): void {
  if (key === Key.ShareAppliance) modalPortal.show('SharedDeviceLimitReachDrawer', { deviceId });
  if (key === Key.Scale) {
    modalPortal.show('ScaleDrawer', { isWeightScale: true, deviceId, context: 'stand_alone' });
  }
  if (key === Key.ProbesRename) modalPortal.show('RenameProbeDrawer', { deviceId });
}

type Variant = DialogProps['CookControlMoreModal']['variant'];

export function showCookControlMoreModalHelper({ key, deviceId }: Row): void {
  if (key === Key.LeaveCook) modalPortal.show('LeaveCookModal', { deviceId });
  else {
    // Both rename keys open the modal as `kept`; the other variants use `opened`.
    const isNaming = key === Key.Rename || key === Key.ThermometerRename;
    const kind = isNaming ? 'kept' : 'opened';
    // The cast switches off the compiler's check, so callers must pass only keys that the modal
    // has a variant for.
    modalPortal.show('CookControlMoreModal', { variant: key as Variant, deviceId }, { kind });
  }
}

import type { ComponentType } from 'react';
import { loadPatiently } from '@/base/loadPatiently';
import { neededCode } from '@/platform/restart/neededCode';
import type { DialogProps, ModalName } from './dialogProps';

/** Where the code of each dialog is. */
export type DialogComponents = {
  readonly [Name in ModalName]: () => Promise<ComponentType<DialogProps[Name]>>;
};

type Component = ComponentType<object>;

/** Seven seconds; then the dialog fails, and the caller that waits for it goes on. */
const ATTEMPTS = 4;

const loaded = new Map<ModalName, Component>();

/** The component of a dialog, whose code is loaded when it is first shown. What failed is tried again the next time. */
export function getDialogComponent(
  components: DialogComponents,
  name: ModalName,
): Component | Promise<Component> {
  const known = loaded.get(name);
  if (known) return known;
  return loadPatiently<unknown>(neededCode<unknown>(components[name]), ATTEMPTS).then((component) => {
    loaded.set(name, component as Component);
    return component as Component;
  });
}

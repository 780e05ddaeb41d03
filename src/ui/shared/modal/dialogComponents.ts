import type { ComponentType } from 'react';
import { loadWithRetry } from '@/base/loadWithRetry';
import { loadOrRestart } from '@/platform/restart/loadOrRestart';
import type { DialogProps, ModalName } from './dialogProps';

/** Functions that load the code of each dialog. */
export type DialogComponents = {
  readonly [Name in ModalName]: () => Promise<ComponentType<DialogProps[Name]>>;
};

type Component = ComponentType<object>;

/**
 * Number of attempts to load a dialog's code. They take seven seconds. After that the dialog fails, and the code that
 * opened it continues.
 */
const ATTEMPTS = 4;

const loaded = new Map<ModalName, Component>();

/**
 * Returns the component of a dialog. When the dialog is opened for the first time, returns a promise that loads its
 * code. After a failure, the next call tries again.
 */
export function getDialogComponent(
  components: DialogComponents,
  name: ModalName,
): Component | Promise<Component> {
  const known = loaded.get(name);
  if (known) return known;
  return loadWithRetry<unknown>(loadOrRestart<unknown>(components[name]), ATTEMPTS).then((component) => {
    loaded.set(name, component as Component);
    return component as Component;
  });
}

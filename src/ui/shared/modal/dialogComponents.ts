import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import { loadPatiently } from '@/base/loadPatiently';
import type { DialogProps, ReadyModalName } from './dialogProps';

/** Where the code of each dialog is. */
export type DialogComponents = {
  readonly [Name in ReadyModalName]: () => Promise<ComponentType<DialogProps[Name]>>;
};

type Component = ComponentType<object>;

/** Seven seconds; then the dialog fails, and whoever waits for it goes on. */
const ATTEMPTS = 4;

const loaded = new Map<ReadyModalName, LazyExoticComponent<Component>>();

/** The component of a dialog, whose code is loaded when it is first drawn. What failed is tried again the next time. */
export function getDialogComponent(components: DialogComponents, name: ReadyModalName) {
  const known = loaded.get(name);
  if (known) return known;
  const component = lazy(async () => {
    try {
      return { default: (await loadPatiently<unknown>(components[name], ATTEMPTS)) as Component };
    } catch (error) {
      loaded.delete(name);
      throw error;
    }
  });
  loaded.set(name, component);
  return component;
}

import type { ComponentType } from 'react';
import { type RootRoute, rootGroups } from '@/app/navigation/rootTable';

// biome-ignore lint/suspicious/noExplicitAny: each screen has its own params
type Components = Partial<Record<RootRoute, ComponentType<any>>>;

/** Replaces screens of the root stack. Returns their previous components. Pass these in to restore the screens. */
export function replaceScreens(components: Components): Components {
  const previous: Components = {};
  for (const { screens } of Object.values(rootGroups)) {
    for (const [name, screen] of Object.entries(screens)) {
      const component = components[name as RootRoute];
      if (!component) continue;
      previous[name as RootRoute] = screen.component;
      screen.component = component;
    }
  }
  return previous;
}

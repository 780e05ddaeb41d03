import { SCREENS } from '@/navigation/screens';
import type { TooltipId } from '@/state/tooltip/actions';

export const DEFAULT_TIP_CLOSE_TIMEOUT = 30_000;

export interface TooltipDetails {
  /** A key of the tooltips' texts. */
  body: string;
  /** After this time (ms) the hint closes by itself. */
  timeout?: number;
  /** In seconds, from when the hint could be seen. */
  delay?: number;
  /** Its worker considers it each time the screen comes into view. */
  triggerOnFocus?: boolean;
}

interface Tooltip extends TooltipDetails {
  /** Taken instead on these screens. */
  screen?: Readonly<Record<string, TooltipDetails>>;
}

const tooltips: Readonly<Record<TooltipId, Tooltip>> = {
  addingNewAppliance: { body: 'addingNewAppliance', timeout: 60_000, delay: 3, triggerOnFocus: true },
  favorites: {
    body: 'favorites',
    screen: { [SCREENS.RECIPE_OVERVIEW]: { body: 'favoritesRecipeOverview' } },
  },
  guidedCookingToolBar: { body: 'guidedCookingToolBar' },
  smartBar: { body: 'smartBar', timeout: 60_000, delay: 3, triggerOnFocus: true },
  internalTemperatureFunction: { body: 'internalTemperatureFunction' },
  targetTemperatureFunction: { body: 'targetTemperatureFunction' },
  indirectHeat: { body: 'indirectHeat' },
  cookAgain: { body: 'cookAgain', delay: 1 },
  liveGraph: { body: 'liveGraph' },
  ambientSettings: { body: 'ambientSettings' },
  probeOnlyPresets: { body: 'probeOnlyPresetsBody', delay: 1 },
};

export function getTooltip(id: TooltipId, screenLocation: string): TooltipDetails {
  const { screen, ...tooltip } = tooltips[id];
  return screen?.[screenLocation] ?? tooltip;
}

import { SCREENS } from '@/navigation/screens';
import type { TooltipId } from '@/state/tooltip/actions';

export const DEFAULT_TIP_CLOSE_TIMEOUT = 30_000;

export interface TooltipDetails {
  /** Translation key of the text. */
  body: string;
  /** Time in ms after which the hint closes by itself. */
  timeout?: number;
  /** Delay in seconds before a due hint appears. */
  delay?: number;
  /** If true, a saga decides whether to show the hint, each time the view at which the hint points becomes visible. */
  triggerOnFocus?: boolean;
}

interface Tooltip extends TooltipDetails {
  /** Other texts and times for certain screens, keyed by the name of the screen. */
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

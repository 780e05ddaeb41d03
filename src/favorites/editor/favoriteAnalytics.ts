/*
 * Reports what the user did with a favourite to analytics. A favourite with a description counts
 * as a preset and is logged with its choices; without one it counts as a manual cook and is logged
 * with its settings. The event's name comes from the table for that kind.
 */
import { logEvent } from '@/platform/analytics';
import { getQuickSetConfigFromFavorites } from '@/platform/analytics/parameters';
import type { FavoriteData } from './editorParams';

interface FavoriteEvent {
  event: 'appUpdated' | 'appDeleted' | 'appStarted' | 'deviceSaved' | 'deviceUpdated' | 'deviceDeleted';
  data: FavoriteData;
  deviceId: string;
  modelNumber: string;
  summary: string;
}

/**
 * Spread into both tables below, so these events have the same name for presets and manual cooks.
 */
const deviceEvents = {
  deviceSaved: 'device.favorite.saved',
  deviceUpdated: 'device.favorite.updated',
  deviceDeleted: 'device.favorite.deleted',
} as const;
const presetEvents = {
  appUpdated: 'times_temps.favorite.updated',
  appDeleted: 'times_temps.favorite.deleted',
  appStarted: 'times_temps.favorite.set_cook',
  ...deviceEvents,
} as const;
const manualEvents = {
  appUpdated: 'quick_set.favorite.updated',
  appDeleted: 'quick_set.favorite.deleted',
  appStarted: 'quick_set.favorite.set_cook',
  ...deviceEvents,
} as const;

export function logFavorite({ event, data, deviceId, modelNumber, summary }: FavoriteEvent): void {
  const appliance = { device_id: deviceId, model_number: modelNumber };
  if (data.description) {
    // Undoes the join made for the summary: "Beef • Rare" becomes ["Beef", "Rare"]. The separator
    // must stay the same in both places.
    logEvent(presetEvents[event], { ...appliance, selections: summary.split(' • ') });
  } else {
    const configurations = getQuickSetConfigFromFavorites(data, modelNumber);
    logEvent(manualEvents[event], { ...appliance, configurations });
  }
}

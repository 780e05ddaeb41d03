import { useEffect, useEffectEvent, useState } from 'react';
import type { CookAnalytics } from '@/cooking/oven/active/logCookClick';
import { logCookClick } from '@/cooking/oven/active/logCookClick';
import type { OvenCookIds } from '@/cooking/oven/active/useToafActiveCook';
import type { CookSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import { useToafCookSettings } from '@/cooking/oven/settings/useToafCookSettings';
import { hasAppliedSettings, isWithoutMethod } from '@/devices/cooks/commands/ovenChecks';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { type CookEdit, createEditQueue } from './editQueue';

interface Cook extends OvenCookIds {
  /** Settings as reported by the oven. */
  settings: OvenCookSettings;
  analytics: CookAnalytics;
}

type Values = Record<string, unknown>;

/** Returns the current values of the fields in `updates`. */
function getPrevious(updates: Values, of: Values): Values {
  const read = (name: string) => {
    const update = updates[name];
    const value = of[name];
    return name === 'probe' ? getPrevious(update as Values, (value ?? {}) as Values) : value;
  };
  return Object.fromEntries(Object.keys(updates).map((name) => [name, read(name)]));
}

/**
 * Returns the settings of a running cook, and functions to change them. Changes are shown at once, and reverted if the
 * oven refuses them.
 */
export function useCookEdits({ deviceId, processId, settings, analytics }: Cook) {
  const { updateCook, removeCookMethod } = useSliceActions('Device');
  const { cookSettings, setCookSettings, updateCookSettings } = useToafCookSettings(settings);
  const sessionId = processId;
  /** Shows a change. Returns false if the cooking function to change no longer exists. */
  const showEdit = ({ methodId, updates }: CookEdit): boolean => {
    const index = settings.cooking_methods.findIndex(({ method_id }) => method_id === methodId);
    const hasMethod = !methodId || index >= 0;
    if (hasMethod) updateCookSettings({ updates, actionIndex: methodId ? index : undefined });
    return hasMethod;
  };

  const sendEdit = useStableCallback(({ methodId, updates }: CookEdit) => {
    const method = settings.cooking_methods.find(({ method_id }) => method_id === methodId);
    logCookClick(analytics, {
      component_name: ComponentNames.edit_active_cook,
      extra_attributes: {
        updates,
        previous: getPrevious(updates, { ...settings, ...(method ?? settings.cooking_methods[0]) }),
      },
    });
    const data = methodId ? { method_id: methodId, settings: updates } : updates;
    updateCook({
      deviceId,
      sessionId,
      requestId: commands.followSettings({
        of: methodId,
        values: updates as Values,
        has: (values) => hasAppliedSettings({ methodId, updates: values }, sessionId),
      }),
      data,
    });
  });
  const applyEdit = useStableCallback((edit: CookEdit) => {
    // Skip a change whose cooking function was removed while the change was waiting.
    if (showEdit(edit)) sendEdit(edit);
  });
  const [queue] = useState(() => createEditQueue(applyEdit));
  /** Shows the reported settings with the waiting changes applied. */
  const showReported = useStableCallback(() => {
    setCookSettings(settings);
    queue.getWaiting().forEach(showEdit);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again for each report
  useEffect(() => showReported(), [settings]);
  const commands = useTrackedCommands(deviceId, { onFailed: showReported });
  const removeMethod = (methodId: string) =>
    removeCookMethod({
      deviceId,
      sessionId,
      methodId,
      requestId: commands.follow(isWithoutMethod(methodId, sessionId)),
    });
  // Send the waiting changes when the user leaves the page, unless the cook has ended.
  const sendWaitingEdits = useEffectEvent(() => {
    const rest = queue.stop();
    if (uniqueProcessSelector(getStore().getState(), { processId })) rest.forEach(sendEdit);
  });
  useEffect(() => () => sendWaitingEdits(), []);

  return {
    cookSettings,
    /** Shows a change at once, so that the next press builds on it. The oven receives the change later. */
    change: useStableCallback(({ updates, actionIndex }: CookSettingsChange) => {
      const methodId =
        actionIndex === undefined ? undefined : cookSettings.cooking_methods[actionIndex]?.method_id;
      queue.add({ updates, methodId });
      queue.getWaiting().forEach(showEdit);
    }),
    skipMethod: (methodId: string) => void removeMethod(methodId),
    removeLastMethod(methodId: string) {
      setCookSettings({ ...cookSettings, cooking_methods: cookSettings.cooking_methods.slice(0, -1) });
      removeMethod(methodId);
    },
  };
}

import { useEffect, useEffectEvent, useState } from 'react';
import type { CookAnalytics } from '@/cooking/oven/active/logCookClick';
import { logCookClick } from '@/cooking/oven/active/logCookClick';
import type { OvenCookIds } from '@/cooking/oven/active/useToafActiveCook';
import type { CookSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import { useToafCookSettings } from '@/cooking/oven/settings/useToafCookSettings';
import { hasSettings, isWithoutMethod } from '@/devices/cooks/commands/ovenChecks';
import { useJudgedCommands } from '@/devices/cooks/commands/useJudgedCommands';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useStable } from '@/ui/shared/useStable';
import { type CookEdit, createEditQueue } from './editQueue';

interface Cook extends OvenCookIds {
  /** As the oven reports them. */
  settings: OvenCookSettings;
  analytics: CookAnalytics;
}

type Values = Record<string, unknown>;

/** What the fields of a change hold before it. */
function getPrevious(updates: Values, of: Values): Values {
  const read = (name: string) => {
    const update = updates[name];
    const value = of[name];
    return name === 'probe' ? getPrevious(update as Values, (value ?? {}) as Values) : value;
  };
  return Object.fromEntries(Object.keys(updates).map((name) => [name, read(name)]));
}

/** The settings of a running cook, which show a change at once and go back when the oven refuses it. */
export function useCookEdits({ deviceId, processId, settings, analytics }: Cook) {
  const { updateCook, removeCookMethod } = useSliceActions('Device');
  const { cookSettings, setCookSettings, updateCookSettings } = useToafCookSettings(settings);
  const sessionId = processId;
  /** Answers whether the function is still there. */
  const show = ({ methodId, updates }: CookEdit): boolean => {
    const index = settings.cooking_methods.findIndex(({ method_id }) => method_id === methodId);
    const isThere = !methodId || index >= 0;
    if (isThere) updateCookSettings({ updates, actionIndex: methodId ? index : undefined });
    return isThere;
  };

  const tell = useStable(({ methodId, updates }: CookEdit) => {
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
        has: (values) => hasSettings({ methodId, updates: values }, sessionId),
      }),
      data,
    });
  });
  const pass = useStable((edit: CookEdit) => {
    // The function may have gone while the change waited.
    if (show(edit)) tell(edit);
  });
  const [queue] = useState(() => createEditQueue(pass));
  /** What the oven says, and over it what it will be told next. */
  const showReported = useStable(() => {
    setCookSettings(settings);
    queue.getWaiting().forEach(show);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each report counts
  useEffect(() => showReported(), [settings]);
  const commands = useJudgedCommands(deviceId, { onFailed: showReported });
  const removeMethod = (methodId: string) =>
    removeCookMethod({
      deviceId,
      sessionId,
      methodId,
      requestId: commands.follow(isWithoutMethod(methodId, sessionId)),
    });
  // A person who leaves right after a change wants it all the same, unless the cook has ended.
  const leave = useEffectEvent(() => {
    const rest = queue.stop();
    if (uniqueProcessSelector(getStore().getState(), { processId })) rest.forEach(tell);
  });
  useEffect(() => () => leave(), []);

  return {
    cookSettings,
    /** Shows at once, so that the next press goes on from it. Only the oven hears of it later. */
    change: useStable(({ updates, actionIndex }: CookSettingsChange) => {
      const methodId =
        actionIndex === undefined ? undefined : cookSettings.cooking_methods[actionIndex]?.method_id;
      queue.add({ updates, methodId });
      queue.getWaiting().forEach(show);
    }),
    skipMethod: (methodId: string) => void removeMethod(methodId),
    removeLastMethod(methodId: string) {
      setCookSettings({ ...cookSettings, cooking_methods: cookSettings.cooking_methods.slice(0, -1) });
      removeMethod(methodId);
    },
  };
}

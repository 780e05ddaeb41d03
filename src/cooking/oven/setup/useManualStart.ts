import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { areAccessoryTipsHidden, showAccessoryTips } from '@/cooking/oven/drawers/accessoryTips';
import { getToafCookingPayload } from '@/cooking/oven/settings/cookPayload';
import type { OvenCookSettings } from '@/cooking/oven/settings/types';
import type { useToafCookWithProbe } from '@/cooking/oven/start/useToafCookWithProbe';
import { useApplianceStateHandler } from '@/cooking/oven/useApplianceStateHandler';
import { returnToControl } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { hasProcessSelector } from '@/state/process/selectors';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

interface Options {
  deviceId: string;
  cookSettings: OvenCookSettings;
  /** Whether the settings are a preset's. They aren't remembered for the next cook. */
  isPreset: boolean;
  tips: DialogProps['AccessoryTipsDrawer'];
  cook: Pick<ReturnType<typeof useToafCookWithProbe>, 'selectedProbe' | 'startCook' | 'startCookResponse'>;
}

type Started = Pick<Options, 'cookSettings' | 'isPreset'>;

/** Returns a function that starts a manual cook. When the oven has begun, its screen opens. */
export function useManualStart({ deviceId, cookSettings, isPreset, tips, cook }: Options): () => void {
  const { selectedProbe, startCook, startCookResponse } = cook;
  const { setCookingSettings, addRecentCookingFunction } = useSliceActions('CookControl');
  const { isFocused } = useAppNavigation();
  const hasActiveCook = useAppSelector((state) => hasProcessSelector(state, { deviceId }));

  const [hasBegun, setBegun] = useState(false);
  /** The settings when Start was pressed. */
  const started = useRef<Started>(undefined);
  useEffect(() => {
    // Forget a cook that was cancelled at the oven: the next one may be different.
    if (!hasActiveCook) return;
    return () => {
      started.current = undefined;
    };
  }, [hasActiveCook]);

  function remember({ cookSettings: { cooking_methods: methods, keep_warm }, ...cook }: Started) {
    for (const { method_id: _, is_frozen: __, ...settings } of cook.isPreset ? [] : methods) {
      const { cooking_method: cookingMethod } = settings;
      setCookingSettings({ deviceId, cookingMethod, settings: { ...settings, keep_warm } });
    }
    for (const { cooking_method: cookingFunction } of methods) {
      addRecentCookingFunction({ deviceId, cookingFunction });
    }
  }
  useApplianceStateHandler({
    deviceId,
    hasActiveCook,
    isFocused: useIsFocused(),
    startCookResponse,
    onSuccess() {
      // If the start has failed, the cook that the oven has begun is another user's. Don't remember its settings.
      const startedCook = startCookResponse.error ? undefined : started.current;
      started.current = undefined;
      if (startedCook) remember(startedCook);
      if (startedCook || isFocused()) setBegun(true);
    },
  });
  useContinueWhenFocused(hasBegun, () => returnToControl(SCREENS.OVEN_CONTROL, { deviceId }));

  return async function start() {
    const payload = getToafCookingPayload({
      payload: { ...cookSettings, type: 'MANUAL' },
      probeAddress: selectedProbe?.address,
    });
    if (tips.rackAccessories?.length && !areAccessoryTipsHidden()) {
      const canStart = await showAccessoryTips({
        ...tips,
        closeAutomatically: true,
        hasDontShowAgainButton: true,
      });
      if (!canStart || !isFocused()) return;
    }
    started.current = { cookSettings, isPreset };
    startCook(payload);
  };
}

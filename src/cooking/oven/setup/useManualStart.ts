import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { areAccessoryTipsHidden, readAccessoryTips } from '@/cooking/oven/drawers/accessoryTips';
import { getToafCookingPayload } from '@/cooking/oven/settings/cookPayload';
import type { OvenCookSettings } from '@/cooking/oven/settings/types';
import type { useToafCookWithProbe } from '@/cooking/oven/start/useToafCookWithProbe';
import { useApplianceStateHandler } from '@/cooking/oven/useApplianceStateHandler';
import { returnToControl } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useGoOn } from '@/navigation/useGoOn';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { hasProcessSelector } from '@/state/process/selectors';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

interface Options {
  deviceId: string;
  cookSettings: OvenCookSettings;
  /** The settings are a preset's, and nothing that the person would want to find again. */
  isPreset: boolean;
  tips: DialogProps['AccessoryTipsDrawer'];
  cook: Pick<ReturnType<typeof useToafCookWithProbe>, 'selectedProbe' | 'startCook' | 'startCookResponse'>;
}

type Started = Pick<Options, 'cookSettings' | 'isPreset'>;

/** Starts a cook that was set up by hand, and leads on to it once the oven has it. */
export function useManualStart({ deviceId, cookSettings, isPreset, tips, cook }: Options): () => void {
  const { selectedProbe, startCook, startCookResponse } = cook;
  const { setCookingSettings, addRecentCookingFunction } = useSliceActions('CookControl');
  const { isFocused } = useAppNavigation();
  const hasActiveCook = useAppSelector((state) => hasProcessSelector(state, { deviceId }));

  const [hasBegun, setBegun] = useState(false);
  /** As it was when Start was pressed. */
  const started = useRef<Started>(undefined);
  useEffect(() => {
    // A cook that was given up at the oven is no longer the one that comes next.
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
      // Somebody else may have started another cook meanwhile.
      const own = startCookResponse.error ? undefined : started.current;
      started.current = undefined;
      if (own) remember(own);
      if (own || isFocused()) setBegun(true);
    },
  });
  useGoOn(hasBegun, () => returnToControl(SCREENS.OVEN_CONTROL, { deviceId }));

  return async function start() {
    const payload = getToafCookingPayload({
      payload: { ...cookSettings, type: 'MANUAL' },
      probeAddress: selectedProbe?.address,
    });
    if (tips.rackAccessories?.length && !areAccessoryTipsHidden()) {
      const canStart = await readAccessoryTips({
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

import { useEffect, useEffectEvent, useState } from 'react';
import { gramToOunce, SCALE_TOLERANCE } from '@/base/weight';
import { getRequestId } from '@/devices/protocol/requestId';
import { logEvent } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { deviceWeightUnitSelector, isBtConnectedSelector } from '@/state/device/selectors';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

const USUAL_TARGET = 100;

const getWeight = () => getStore().getState().Scale.weight;

/**
 * Returns the readings of the cooker's scale, and functions for weighing ingredients. The scale reports its weight from
 * the time it is connected until `stop` is called.
 */
export function useCookerScale({
  deviceId,
  target,
  ingredients = [],
  hasMutiplyScale = false,
  isGC = false,
  context,
}: DialogProps['ScaleDrawer']) {
  const { startNotification, stopNotification, write, scanForDeviceAndConnectReset } =
    useSliceActions('Bluetooth');
  const { updateSystem } = useSliceActions('Device');
  const isConnected = useAppSelector((state) => !!isBtConnectedSelector(state, { deviceId }));
  const unit = useAppSelector((state) => deviceWeightUnitSelector(state, { deviceId }));
  const weight = useAppSelector((state) => state.Scale.weight);

  const [page, setPage] = useState(0);
  /**
   * Weight in grams that each ingredient had when the scale was zeroed for another ingredient. It is added to the
   * weight that the scale shows now.
   */
  const [offsets, setOffsets] = useState<Readonly<Record<number, number>>>({});

  const isGram = isGC || hasMutiplyScale || !!unit;
  const toShown = (grams: number) => (isGram ? grams : gramToOunce(grams));
  const getTarget = (index: number) =>
    toShown((hasMutiplyScale ? ingredients[index]?.target : target) || USUAL_TARGET);
  const getGrams = (index: number) => (offsets[index] ?? 0) + (index === page ? weight : 0);

  const log = (name: 'device.scale.used' | 'device.scale.tare') =>
    logEvent(name, { context, target: getTarget(page), unit: isGram ? 'gr' : 'oz', weight });
  const sendUpdates = (...updates: string[]) =>
    write({ deviceId, updates, values: updates.map(() => 1), requestId: getRequestId() });
  const zero = () => sendUpdates('tare_scale');

  const [isZeroed, setZeroed] = useState(false);
  const begin = useEffectEvent(() => {
    startNotification({ deviceId, updates: ['weight'] });
    log('device.scale.used');
    // Don't zero the scale after a reconnection. All weight in the bowl still counts, including what was added while
    // the scale was disconnected.
    if (isZeroed) sendUpdates('quick_scale_update');
    else sendUpdates('quick_scale_update', 'tare_scale');
    setZeroed(true);
  });
  useEffect(() => {
    if (isConnected) begin();
  }, [isConnected]);

  return {
    isConnected,
    isGram,
    page,
    /** Total weight of the current page's ingredient, in grams. */
    grams: getGrams(page),
    getReading: (index: number) => ({ weight: toShown(getGrams(index)), target: getTarget(index) }),
    zero() {
      log('device.scale.tare');
      setOffsets((all) => ({ ...all, [page]: 0 }));
      zero();
    },
    turnTo(next: number) {
      const left = getWeight();
      setOffsets((all) => ({ ...all, [page]: (all[page] ?? 0) + left }));
      if (Math.abs(left) > SCALE_TOLERANCE) zero();
      setPage(next);
    },
    changeUnit(next: 0 | 1) {
      if (next !== Number(!!unit)) {
        updateSystem({ deviceId, payload: { weight_unit: next }, command: 'system' });
      }
    },
    stop() {
      if (isConnected) {
        stopNotification({ deviceId, updates: ['weight'] });
        write({ deviceId, updates: ['quick_scale_update'], values: [0] });
      }
      scanForDeviceAndConnectReset();
    },
  };
}

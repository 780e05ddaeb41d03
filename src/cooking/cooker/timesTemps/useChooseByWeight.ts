import { useEffect, useRef } from 'react';
import { getNodeFromScale, getScaleTarget } from '@/cooking/presets/calculatorResults';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { useDevice } from '@/state/device/useDevice';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Delay before the choice is made, so that the scale's drawer can close first. */
const SCALE_MS = 700;

interface Choice {
  deviceId: string;
  /** Amounts to choose from. The weight on the cooker's scale decides. */
  nodes: readonly CalculatorAppTree[];
  selectNode: (nodeId: string) => void;
  openReconnectModal: (() => void) | undefined;
}

/** Returns a function that selects an amount by weighing on the cooker's scale. */
export function useChooseByWeight({ deviceId, nodes, selectNode, openReconnectModal }: Choice) {
  const { isConnected } = useDevice({ deviceId });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  return () => {
    if (!isConnected) return openReconnectModal?.();
    modalPortal.show('ScaleDrawer', {
      deviceId,
      target: getScaleTarget(nodes),
      scaleText: (weight) => getNodeFromScale(weight, nodes)?.name ?? '',
      context: 'times_temps_selection',
      onDone(weight) {
        const node = getNodeFromScale(weight, nodes);
        if (node) timer.current = setTimeout(() => selectNode(node.node_id), SCALE_MS);
      },
    });
  };
}

import { useCallback, useLayoutEffect, useState } from 'react';
import { useStableCallback } from './useStableCallback';

type Stage = 'resting' | 'drawing' | 'acting';

/**
 * Returns the press handler of a button that confirms a choice on a wheel or a slider. It calls `onPress` only after
 * the last choice has been rendered, because on a busy phone the parent may not have received this choice yet.
 */
export function usePressAfterRender(onPress: () => void): () => void {
  const press = useStableCallback(onPress);
  const [stage, setStage] = useState<Stage>('resting');
  useLayoutEffect(() => {
    // Wait for another render, because some controls report a choice only after they have rendered it.
    if (stage === 'drawing') setStage('acting');
    if (stage !== 'acting') return;
    setStage('resting');
    press();
  }, [stage, press]);
  return useCallback(() => setStage('drawing'), []);
}

import { useCallback, useLayoutEffect, useState } from 'react';
import { useStableCallback } from './useStableCallback';

type Stage = 'idle' | 'rendering' | 'pressing';

/**
 * Returns the press handler of a button that confirms a choice on a wheel or a slider. It calls `onPress` only after
 * the last choice has been rendered, because on a busy phone the parent may not have received this choice yet.
 */
export function usePressAfterRender(onPress: () => void): () => void {
  const press = useStableCallback(onPress);
  const [stage, setStage] = useState<Stage>('idle');
  useLayoutEffect(() => {
    // Wait for another render, because some controls report a choice only after they have rendered it.
    if (stage === 'rendering') setStage('pressing');
    if (stage !== 'pressing') return;
    setStage('idle');
    press();
  }, [stage, press]);
  return useCallback(() => setStage('rendering'), []);
}

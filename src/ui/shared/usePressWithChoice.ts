import { useCallback, useLayoutEffect, useState } from 'react';
import { useStable } from './useStable';

type Stage = 'resting' | 'drawing' | 'acting';

/**
 * For the button that takes what was chosen on a wheel or a slider. On a busy phone the last choice may not have reached its owner
 * yet, and the press would take the one before. So the press waits until it is drawn, and acts on what people see.
 */
export function usePressWithChoice(onPress: () => void): () => void {
  const act = useStable(onPress);
  const [stage, setStage] = useState<Stage>('resting');
  useLayoutEffect(() => {
    // Some controls tell their owner only when they have drawn the choice themselves.
    if (stage === 'drawing') setStage('acting');
    if (stage !== 'acting') return;
    setStage('resting');
    act();
  }, [stage, act]);
  return useCallback(() => setStage('drawing'), []);
}

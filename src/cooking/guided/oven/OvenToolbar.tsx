import { useCallback, useState } from 'react';
import { IngredientCard } from '../toolbar/IngredientCard';
import { ToolbarFrame } from '../toolbar/ToolbarFrame';
import { OvenStatus } from './OvenStatus';
import { Timer } from './Timer';

/** The quick tools of a recipe for the oven. Its timer can take the whole bar. */
export function OvenToolbar() {
  const [isTimerOpen, setTimerOpen] = useState(false);
  const toggle = useCallback(() => setTimerOpen((isOpen) => !isOpen), []);
  // The timer stays the same in both places, with what it has told the oven.
  return (
    <ToolbarFrame>
      {!isTimerOpen && <OvenStatus />}
      <Timer isOpen={isTimerOpen} toggle={toggle} />
      {!isTimerOpen && <IngredientCard />}
    </ToolbarFrame>
  );
}

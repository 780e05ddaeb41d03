import { useCallback, useState } from 'react';
import { IngredientCard } from '../toolbar/IngredientCard';
import { ToolbarFrame } from '../toolbar/ToolbarFrame';
import { OvenStatus } from './OvenStatus';
import { Timer } from './Timer';

/** Toolbar of a recipe for the oven. Its timer can take the whole width. */
export function OvenToolbar() {
  const [isTimerOpen, setTimerOpen] = useState(false);
  const toggle = useCallback(() => setTimerOpen((isOpen) => !isOpen), []);
  // Render the timer at the same place in the tree, whether it is open or not. It then keeps its state, such as changes
  // that it has sent to the oven.
  return (
    <ToolbarFrame>
      {!isTimerOpen && <OvenStatus />}
      <Timer isOpen={isTimerOpen} toggle={toggle} />
      {!isTimerOpen && <IngredientCard />}
    </ToolbarFrame>
  );
}

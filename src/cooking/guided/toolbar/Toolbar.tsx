/*
 * Chooses the toolbar's cards by the type of the first device in the foreground recipe and places
 * them in the shared frame. The cards get no props; each reads its own data through hooks.
 */
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { useAppSelector } from '@/state/access/hooks';
import { firstRecipeDeviceTypeSelector, foregroundRecipeIdSelector } from '@/state/guidedCooking/selectors';
import { IngredientCard } from './IngredientCard';
import { ProbeButton, TemperatureStatusCard } from './ProbeCards';
import { ScaleCard } from './ScaleCard';
import { StatusCard } from './StatusCard';
import { SwitchCard } from './SwitchCard';
import { TimerCard } from './TimerCard';
import { ToolbarFrame } from './ToolbarFrame';

/** Toolbar of a recipe for a cooker or a thermometer. */
export function Toolbar() {
  const model = useAppSelector(
    (state) => firstRecipeDeviceTypeSelector(state, { recipeId: foregroundRecipeIdSelector(state) }) ?? '',
  );
  return <ToolbarFrame>{getCards(model)}</ToolbarFrame>;
}

/**
 * Thermometers are tested first, so a type in both lists would get the probe cards. For cookers,
 * the switch and the status card are both mounted, and `hasSwitch` decides which of them renders.
 * Any other type, including a missing one, gets just the timer.
 */
function getCards(model: string) {
  if (thermometerTypes.includes(model)) {
    return (
      <>
        <ProbeButton />
        <TemperatureStatusCard />
        <TimerCard />
        <IngredientCard />
      </>
    );
  }
  if (smartCookerTypes.includes(model)) {
    return (
      <>
        <SwitchCard />
        <StatusCard />
        <TimerCard />
        <ScaleCard />
        <IngredientCard />
      </>
    );
  }
  return <TimerCard />;
}

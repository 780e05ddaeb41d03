import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { getToafResults } from '../presetResults';
import { ToafResults, type ToafResultsProps } from './ToafResults';
import { ToastPresetView } from './ToastPresetView';

/** Shows a preset for an oven. The presets screen adds the navigation bar and the swipe to go back. */
export function ToafResultsView(props: ToafResultsProps) {
  const { deviceId, selectedNodes, resultNode, changedSettings } = props;
  const methods = getToafResults(resultNode).cook_settings.cooking_methods ?? [];
  if (!methods.some(({ cooking_method }) => cooking_method === CookingMethod.Toast)) {
    return <ToafResults {...props} />;
  }
  return (
    <ToastPresetView
      deviceId={deviceId}
      toastPreset={resultNode}
      selectedNodes={selectedNodes}
      alwaysShowFrozen={true}
      chosen={changedSettings?.cooking_methods[0]}
    />
  );
}

import { formatTemperature } from '@/i18n/formatTemperature';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeDockNumberSelector, probeInternalTempSelector } from '@/state/device/probeSelectors';
import { recordedTargetTempSelector } from '@/state/device/selectors';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { subDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { processInSessionSelector } from '@/state/guidedCooking/thermometerSelectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Icon } from '@/ui/design/controls/Icon';
import { Typography } from '@/ui/design/theme/Typography';
import { IconCardButton, ToolbarCard } from './ToolbarCard';
import { useTool } from './useTool';

const useProbeAddress = (recipeId: string) =>
  useAppSelector((state) => subDeviceIdSelector(state, { recipeId }));

/** Which probe the recipe cooks with. */
export function ProbeButton() {
  const speak = useSpokenNames();
  const label = speak('thermometerStatus');
  const { recipeId, log, openDrawer } = useTool();
  const probeAddress = useProbeAddress(recipeId);
  const { probeIcon } = useProbeAssets(probeAddress);
  const isKnown = useAppSelector((state) => probeDockNumberSelector(state, { probeAddress }) !== undefined);
  if (!isKnown) return <IconCardButton label={label} icon="thermometer" disabled={true} />;
  function press() {
    openDrawer(UpdateTopLevelKeys.ProbeButtonDrawerUpdateRequest);
    log('gc.tool_bar.probe_info_viewed');
  }
  return (
    <ToolbarCard label={label} onPress={press}>
      <Icon {...probeIcon} size={24} />
    </ToolbarCard>
  );
}

/** How warm the food is, and shall be: "120/145°F". */
export function TemperatureStatusCard() {
  const speak = useSpokenNames();
  const { recipeId, guidedId, log, openDrawer } = useTool();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const probeAddress = useProbeAddress(recipeId);
  const targetTemp = useAppSelector((state) =>
    recordedTargetTempSelector(state, { recordedDataId: guidedId }),
  );
  const isCooking = useAppSelector((state) => !!processInSessionSelector(state, { processId: guidedId }));
  const internalTemp = useAppSelector((state) =>
    isRecipeHeardSelector(state, { recipeId })
      ? probeInternalTempSelector(state, { probeAddress })
      : undefined,
  );
  const isOn = isCooking && !!targetTemp;

  const format = (temp: number, shouldShowUnit: boolean) =>
    formatTemperature({ temp, tempUnit, shouldShowUnit });
  const text = isOn
    ? `${internalTemp === undefined ? '-' : format(internalTemp, false)}/${format(targetTemp, true)}`
    : '— / —';
  function press() {
    openDrawer(UpdateTopLevelKeys.TemperatureStatusDrawerUpdateRequest);
    log('gc.tool_bar.temp_status_viewed');
  }
  return (
    <ToolbarCard
      isWide={true}
      label={isOn ? `${speak('temperatures')}: ${text}` : speak('temperatures')}
      borderColor="text"
      disabled={!isOn}
      onPress={press}
    >
      <Typography variant="overline" color="text">
        {text}
      </Typography>
    </ToolbarCard>
  );
}

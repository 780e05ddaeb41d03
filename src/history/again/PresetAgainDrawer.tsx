/*
 * Shows the preset's last steps for repeating a past cook, in a drawer that is open from its first
 * render. Device data comes from the store, while the nodes and cook callbacks come from
 * `useMakeItAgain`. Closing takes two steps: `leave` closes the drawer, then `onClosed` calls
 * `close`, which clears the chosen appliance in the hook.
 */
import { useState } from 'react';
import { CalculatorResults } from '@/cooking/cooker/results/CalculatorResults';
import { DrawerTypeEnum } from '@/cooking/cooker/setCook/drawerTypes';
import { useAppSelector } from '@/state/access/hooks';
import { deviceModelsCategoryIdSelector, deviceSelector } from '@/state/device/selectors';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import type { useMakeItAgain } from './useMakeItAgain';

type Props = NonNullable<ReturnType<typeof useMakeItAgain>['preparation']> & { modelNumber: string };

/**
 * Shared constant, so that the `device` prop keeps the same identity between renders while the
 * store has no record.
 */
const NO_DEVICE = {};

/** Drawer with the steps of a preset. The last step starts the cook. */
export function PresetAgainDrawer({ modelNumber, device, nodes, close, ...cook }: Props) {
  const { deviceId, subDeviceId } = device;
  const record = useAppSelector((state) => deviceSelector(state, { deviceId })) ?? NO_DEVICE;
  const deviceCategoryId = useAppSelector((state) => deviceModelsCategoryIdSelector(state, { modelNumber }));
  const [isOpen, setOpen] = useState(true);
  // Also passed as `setDrawerType`, so a request for any other drawer type closes this one.
  const leave = () => setOpen(false);
  return (
    <DeprecatedDrawer isOpen={isOpen} size="large" noScrollView={true} customHeader={null} onClosed={close}>
      <CalculatorResults
        {...cook}
        drawerType={DrawerTypeEnum.BeforeYouBegin}
        setDrawerType={leave}
        closeDrawer={leave}
        deviceCategoryId={deviceCategoryId}
        device={record}
        probeAddress={subDeviceId}
        selectedNodes={nodes.selectedNodes}
        result={nodes.resultNode?.data?.results}
      />
    </DeprecatedDrawer>
  );
}

/*
 * Mounts each drawer of the oven's cooking pages in a small phone-sized stage and hands the
 * resulting views to the shared gallery test. An entry of `scenes` holds a function that opens one
 * dialog through `modalPortal`. `Kitchen` builds a store with one oven, renders the stage for that
 * store and calls the function once mounted. The dialog's state therefore comes from two places:
 * the props given to `modalPortal.show` and the store behind the stage.
 */
import { useEffect, useState } from 'react';
import { afterEach, beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import { imageAssets } from '@/assets/imageAssets';
import { RackAccessory, RackPosition } from '@/base/catalogue/ovenCodes';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// The arrow function returns the promise of `viewport`, so Vitest waits for the new size before a
// test starts.
beforeEach(() => page.viewport(360, 640));
afterEach(closeDialogs);

const doNothing = () => undefined;
/**
 * The address must equal the key and the scanned entry 'p' in the store of `Kitchen`, or the found
 * probe wouldn't match the one given to the drawer.
 */
const probe = { address: 'p', name: 'Sonde du rôti de dinde' };

interface Props {
  open: () => unknown;
  /**
   * Puts the probe in both the oven's scanned list and the known accessories. Otherwise both are
   * empty.
   */
  isFound?: boolean;
}

function Kitchen({ open, isFound = false }: Props) {
  // The initializer runs once for each mount, so a new render keeps the store that the open dialog
  // reads from.
  const [{ store }] = useState(() =>
    startTestStore({
      state: {
        Device: {
          uniqueDevices: { oven: { device_id: 'oven', scanned_probes: isFound ? ['p'] : [] } },
          accessories: { probes: isFound ? { p: probe } : {} },
        },
      },
    }),
  );
  // Effects of children run before those of their parent, so the stage has mounted when `open` is
  // called. `open` has to keep its identity between renders, as a new function would open the
  // dialog again.
  useEffect(() => {
    open();
  }, [open]);
  return <DialogStage store={store} />;
}

/**
 * Shared by two scenes that differ only in the store: `isFound` decides whether the lost probe is
 * there again.
 */
const showLostProbe = () =>
  modalPortal.show('LostProbeConnectionDrawer', {
    deviceId: 'oven',
    probe,
    onContinueWithoutProbe: doNothing,
    onSelectDifferentProbe: doNothing,
    onContinueWithProbe: doNothing,
  });

const scenes: Record<string, Props> = {
  linkProbe: {
    open: () =>
      modalPortal.show('LinkProbeRequiredDrawer', { selectedNodesNames: 'Rôti', onSelectProbe: doNothing }),
  },
  probeRequired: {
    open: () => modalPortal.show('ProbeRequiredDrawer', { onContinue: doNothing, onChecked: doNothing }),
  },
  lostProbe: { open: showLostProbe },
  foundProbe: { open: showLostProbe, isFound: true },
  tips: {
    open: () =>
      modalPortal.show('AccessoryTipsDrawer', {
        rackAccessories: [RackAccessory.WireRack],
        rackPosition: RackPosition.Middle,
        closeAutomatically: true,
        hasDontShowAgainButton: true,
        reminder: { text: 'Placez le bagel face coupée vers le haut.', image: imageAssets.bagelCutSideUp },
      }),
  },
  safety: {
    // Passes every value of `RackAccessory`, while `tips` passes a single one.
    open: () =>
      modalPortal.show('AccessoryTipsDrawer', {
        rackAccessories: Object.values(RackAccessory),
        rackPosition: RackPosition.Bottom,
        singleButtonVariant: 'secondary',
        safetyAlert: { text: 'Le plateau est brûlant. Portez des gants.', image: imageAssets.bakingPan },
      }),
  },
  temperature: {
    open: () => modalPortal.show('TempPickerDrawer', { title: 'Température du four', selectedTemp: 350 }),
  },
  hours: {
    // The time picker appears in three scenes: with a chosen time and a clear button, with a
    // maximum but no chosen time, and with `adjustInSeconds`.
    open: () =>
      modalPortal.show('TimePickerDrawer', { title: 'Durée', selectedTime: 5400, hasClearButton: true }),
  },
  minutes: { open: () => modalPortal.show('TimePickerDrawer', { title: 'Durée', max: 3540 }) },
  seconds: {
    open: () =>
      modalPortal.show('TimePickerDrawer', { title: 'Durée', selectedTime: 95, adjustInSeconds: true }),
  },
  indirectHeat: {
    open: () => modalPortal.show('IndirectHeatDrawer', { onContinue: doNothing, setDontShow: doNothing }),
  },
  indirectHeatModal: {
    open: () => modalPortal.show('IndirectHeatModal', { onProceed: doNothing, onClosed: doNothing }),
  },
};

// The `key` makes React mount a new `Kitchen` if one view replaces another in the same place.
// Without it, the old store would stay.
testGallery({
  name: 'oven',
  views: Object.fromEntries(
    Object.entries(scenes).map(([name, scene]) => [name, <Kitchen key={name} {...scene} />]),
  ),
  minTexts: 3,
});

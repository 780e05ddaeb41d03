/*
 * Renders the dialogs about a hub's probes as named views for the gallery. A scene holds the
 * function that opens its dialog and, where they differ from the defaults, the probes, the docked
 * addresses and the scanned addresses. `Kitchen` builds a test store from these, mounts
 * `DialogStage` with it, and then opens the dialog through the shared `modalPortal`. Because that
 * portal outlives a view, the dialogs are closed after each test.
 */
import { useEffect, useState } from 'react';
import { afterEach, beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import type { ProbeRecord } from '@/state/device/types';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// Returning the promise makes Vitest wait for the new size before a test renders.
beforeEach(() => page.viewport(360, 640));
afterEach(closeDialogs);

const hub = { deviceId: 'hub' };
const probe: ProbeRecord = {
  address: 'c4:7c:8d:6a:10:02',
  name: 'Sonde du rôti de dinde',
  number: 2,
  model_variant: 'TV12-PRD-02',
  serial_number: 'PRD-0000002',
  model_number: 'TV12-PRD',
  fw_version: '1.4.2',
  hw_version: '3',
  is_active: 1,
  battery_level: 80,
  rssi: -73,
  registered: 1,
};
const probeAddress = probe.address ?? '';
/**
 * Keeps the address of `probe`, so in a store it takes that probe's place instead of adding a
 * second one.
 */
const docked = { ...probe, is_active: 0, dock_number: 2 };
/**
 * `newProbe(3)` has the address `p3` and sits in dock 3. It has no name, so dialogs must cope
 * without one.
 */
const newProbe = (number: number): ProbeRecord => ({
  address: `p${number}`,
  number,
  dock_number: number,
  model_variant: `TV12-PRD-0${number}`,
});

interface Props {
  open: () => unknown;
  probes?: ProbeRecord[];
  docks?: string[];
  /**
   * These addresses go to the oven's `scanned_probes`, not to the hub.
   */
  found?: string[];
}

function Kitchen({ open, probes = [probe], docks = [], found = [] }: Props) {
  // The initializer runs once per mount, so a new render keeps the store and its state.
  const [{ store }] = useState(() =>
    startTestStore({
      state: {
        Device: {
          uniqueDevices: {
            hub: {
              device_id: 'hub',
              category_id: '3',
              is_bt_connected: 1,
              device: { name: 'Base de la cuisine', model_number: 'TV12-4D-HUB' },
              docked_list: docks,
              registered_list: [probeAddress],
            },
            oven: { device_id: 'oven', scanned_probes: found },
          },
          accessories: { probes: Object.fromEntries(probes.map((one) => [one.address, one])) },
        },
      },
    }),
  );
  // Effects of children run before those of their parent, so `DialogStage` is mounted when the
  // dialog is requested. The scenes are constants, so `open` keeps its identity and a new render
  // doesn't open the dialog again.
  useEffect(() => {
    open();
  }, [open]);
  return <DialogStage store={store} />;
}

const actions = { ...hub, probeAddress };
const scan = () =>
  modalPortal.show('ScanProbesDrawer', {
    deviceId: 'oven',
    initialSelectedProbe: undefined,
    estimatedCookingTime: 3600,
    onProbeSelected: () => undefined,
  });

const scenes: Record<string, Props> = {
  actions: { open: () => modalPortal.show('ProbeActionsDrawer', actions) },
  information: {
    open: () => modalPortal.show('ProbeActionsDrawer', { ...actions, initialView: 'ProbeInformation' }),
  },
  signal: {
    open: () => modalPortal.show('ProbeActionsDrawer', { ...actions, initialView: 'ProbeConnectivity' }),
  },
  troubleshooting: {
    open: () =>
      modalPortal.show('ProbeActionsDrawer', {
        ...actions,
        initialView: 'ProbeConnectivity',
        isTroubleShootOpen: true,
      }),
    probes: [{ ...probe, is_active: 0 }],
  },
  card: { open: () => modalPortal.show('ProbeCardDrawer', actions) },
  remove: { open: () => modalPortal.show('RemoveProbeModal', { ...hub, probe }) },
  rename: {
    open: () => modalPortal.show('RenameProbeModal', { ...hub, probe }),
    probes: [docked],
    docks: [probeAddress],
  },
  renameUndocked: {
    // Here the hub holds only `p1`, so the probe to rename is not the one in the dock.
    open: () => modalPortal.show('RenameProbeModal', { ...hub, probe }),
    probes: [probe, newProbe(1)],
    docks: ['p1'],
  },
  renameList: {
    open: () => modalPortal.show('RenameProbeDrawer', hub),
    probes: [docked],
    docks: [probeAddress],
  },
  register: {
    open: () => modalPortal.show('RegisterProbeModal', hub),
    probes: [docked, newProbe(1), newProbe(3)],
    docks: ['p1', probeAddress, 'p3'],
  },
  scan: {
    open: scan,
    probes: [probe, { ...newProbe(3), name: 'Sonde 3', battery_level: 4 }],
    found: [probeAddress, 'p3'],
  },
  searching: { open: scan },
  noProbes: { open: scan, probes: [] },
};

testGallery({
  name: 'probes',
  views: Object.fromEntries(
    Object.entries(scenes).map(([name, scene]) => [name, <Kitchen key={name} {...scene} />]),
  ),
  minTexts: 3,
});

/*
 * Renders the drawer in four typical states for the gallery. Each view creates its own store with
 * a cooker, opens the drawer through the portal and keeps reporting a fixed weight until it is
 * unmounted.
 */
import { useEffect, useState } from 'react';
import { afterEach } from 'vitest';
import { scaleActionCreators } from '@/state/scale/actions';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

afterEach(closeDialogs);

type Props = Omit<DialogProps['ScaleDrawer'], 'deviceId'>;

function Weighing({
  weight = 0,
  isOffline = false,
  ...props
}: Props & { weight?: number; isOffline?: boolean }) {
  // The function form creates the store just once per view. The variant without a target uses
  // ounces, the others grams.
  const [app] = useState(() =>
    startTestStore({
      state: {
        Device: {
          uniqueDevices: {
            pot: {
              is_bt_connected: !isOffline,
              device: { model_number: 'TP21-6-WIFI' },
              system: { weight_unit: props.isWeightScale ? 0 : 1 },
            },
          },
        },
        Bluetooth: { btState: 'on' },
      },
    }),
  );
  useEffect(() => {
    modalPortal.show('ScaleDrawer', { deviceId: 'pot', ...props });
    // Report the weight repeatedly, because the drawer zeroes the scale after opening.
    const timer = setInterval(() => {
      // The 0 in between keeps the same weight from being reported twice in a row.
      app.dispatch(scaleActionCreators.updateWeight(0));
      app.dispatch(scaleActionCreators.updateWeight(weight));
    }, 200);
    // Without this, the timer would go on sending weights to the store of a view that is gone.
    return () => clearInterval(timer);
  });
  return <DialogStage store={app.store} />;
}

/**
 * The targets are 500, 300 and 100. With a weight of 260, the first bowl is 52% full.
 */
const ingredients = ['Farine de blé entier', 'Sucre', 'Beurre'].map((name, index) => ({
  ingredientId: name,
  name,
  target: 500 - 200 * index,
}));

// In the overfilled view, 500 of 400 gives a ratio of 1.25, well above the limit of 1.05.
testGallery({
  name: 'scale',
  minTexts: 3,
  views: {
    overfilled: <Weighing key="overfilled" weight={500} target={400} />,
    negative: <Weighing key="negative" weight={-260} isWeightScale={true} />,
    away: <Weighing key="away" isOffline={true} />,
    ingredients: (
      <Weighing key="all" weight={260} isGC={true} hasMutiplyScale={true} ingredients={ingredients} />
    ),
  },
});

/*
 * Shows cook dialogs in a browser with made-up data, one gallery view per scene. Each view mounts
 * a `Kitchen`, which creates a test store from the devices and processes below and then opens one
 * dialog through `modalPortal`. The dialogs find their data by id, so the ids in `scenes` must
 * match those in `uniqueDevices` and `uniqueProcesses`. Apollo queries are answered in memory with
 * one fixed cook history.
 */
import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client';
import { ApolloProvider } from '@apollo/client/react';
import { type ReactNode, useEffect, useState } from 'react';
import { of } from 'rxjs';
import { afterEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { slices } from '@/state/slices';
import { createCookHistoryResponse } from '@/testing/cookHistory';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * Every device made here reports a running cooking session. A device that needs more fields adds
 * them by spreading this result.
 */
const appliance = (device_id: string, category_id: string, model_number: string) => ({
  device_id,
  category_id,
  device_state: 'DEV_STATE_COOKING_SESSION_RUNNING',
  device: { model_number },
});
/**
 * The keys repeat each `device_id`, and the processes below refer to them in `deviceId`.
 */
const uniqueDevices = {
  oven: { ...appliance('oven', '4', 'TV11'), appliance_session: { state: 'APPL_STATE_ATTENDED_BLOCK' } },
  cooker: appliance('cooker', '2', 'TP21-6-WIFI'),
  hub: { ...appliance('hub', '3', 'TV12-4D-HUB'), state: { gc_link: 1 as const } },
};

const method = (method_id: string, cooking_method: string, target_cavity_temp: number) => ({
  method_id,
  cooking_method,
  target_cavity_temp,
  cooking_time: 1800,
});
/**
 * The numbers of `bake` fit together: 1500 left in the current state plus 1800 for the second
 * method gives the remaining 3300. `rice` carries its session id in `data.state` instead of at the
 * top level.
 */
const uniqueProcesses = {
  bake: {
    sessionId: 'bake',
    deviceId: 'oven',
    model_number: 'TV11',
    type: COOKING_CATEGORY.PRESET,
    name: 'Poitrines de poulet panées',
    timestamp: Date.now(),
    applianceSession: { state: 'APPL_STATE_COOKING', state_remaining_time: 1500 },
    cookingSessions: [
      {
        session_id: 'bake',
        state_reason: 2,
        method_id: '1',
        remaining_cooking_time: 3300,
        settings: {
          cooking_methods: [method('1', 'METHOD_BAKE', 350), method('2', 'METHOD_AIR_FRY', 400)],
        },
      },
    ],
  },
  rice: {
    deviceId: 'cooker',
    model_number: 'TP21-6-WIFI',
    type: COOKING_CATEGORY.MANUAL,
    data: { state: { session_id: 'rice' }, statusText: '' },
  },
  roast: { sessionId: 'roast', deviceId: 'hub', probe_address: 'p1', model_number: 'TV12-4D-HUB' },
};

const answer = createCookHistoryResponse({ starter: 'Ann', joined: ['Marie-Josée', 'Luc'] });
/**
 * The link ignores the operation and returns the same data for any query, so no request leaves the
 * browser.
 */
const client = new ApolloClient({
  cache: new InMemoryCache(),
  link: new ApolloLink(() => of({ data: answer })),
});

function Kitchen({ open }: { open: () => unknown }): ReactNode {
  // The initializer runs once per mount. A store created directly in the body would be replaced on
  // each render and lose what the dialog had changed.
  const [{ store }] = useState(() =>
    startTestStore<typeof slices>({
      state: { Auth: { user: { user_id: 'Ann' } }, Device: { uniqueDevices }, Process: { uniqueProcesses } },
    }),
  );
  // Effects of children run first, so `DialogStage` is mounted before the dialog opens. `void`
  // discards the result of `open`, as React accepts only a cleanup function or nothing from an
  // effect.
  useEffect(() => void open(), [open]);
  return (
    <ApolloProvider client={client}>
      <DialogStage store={store} />
    </ApolloProvider>
  );
}

const scenes: Record<string, () => unknown> = {
  attended: () => modalPortal.show('AttendedCookDrawer', { deviceId: 'oven', shouldPostHistory: false }),
  steps: () => modalPortal.show('CookStepsDrawer', { deviceId: 'oven' }),
  progressOven: () => modalPortal.show('ProgressDrawer', { sessionId: 'bake' }),
  progress: () => modalPortal.show('ProgressDrawer', { sessionId: 'rice' }),
  end: () => modalPortal.show('EndCookModal', { deviceId: 'cooker' }),
  // The address matches `probe_address` of the `roast` process, which runs on the same hub.
  unavailable: () => modalPortal.show('EndCookModal', { deviceId: 'hub', probeAddress: 'p1' }),
  leave: () => modalPortal.show('LeaveCookModal', { deviceId: 'oven' }),
};

// All scenes share the imported `modalPortal`, so a dialog left open could appear in the next
// view.
afterEach(closeDialogs);

testGallery({
  name: 'cookDialogs',
  views: Object.fromEntries(
    Object.entries(scenes).map(([name, open]) => [name, <Kitchen key={name} open={open} />]),
  ),
  minTexts: 2,
  // The dialog opens in an effect, after the first render. Waiting for a heading keeps the view
  // from being judged while it is still empty.
  prepare: () => expect.element(page.getByRole('heading').first()).toBeInTheDocument(),
});

/*
 * Pairs each dialog with a button that opens it, in one of two ways. Dialogs known to modalPortal
 * are shown by name, with their props passed at the press, and their sample buttons close them
 * through closeOnPress. Dialogs used as plain components sit inside SampleOpener, which supplies
 * isOpen and a close function that the sample wires to both the dialog and its button. No dialog
 * is requested while the table is being built.
 */
import type { ReactElement } from 'react';
import { Button } from '@/ui/design/controls/Button';
import { Drawer } from '@/ui/design/controls/drawer/Drawer';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { InfoModal } from '@/ui/shared/dialogs/InfoModal';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { TimePicker } from '@/ui/shared/pickers/TimePicker';
import type { LibraryEntry } from './componentsArray';
import { SampleOpener } from './samples';

/**
 * Takes a function, not the result of a call, so the portal is asked to show the dialog when the
 * button is pressed. Passing modalPortal.show(...) directly would run it while the module loads.
 */
const opener = (open: () => void): ReactElement => (
  <Button variant="tertiaryOnSurface" onPress={open}>
    Open
  </Button>
);

/**
 * Fields shared by both AnnouncementModal slides. Each slide spreads this object first and then
 * adds its headers: the first has header1 and header2, the second only header1, which shows the
 * layout without the second header. The color markup in body is part of the string and not JSX, so
 * whatever displays the text has to interpret it.
 */
const slide = {
  image: 'https://localhost/missing.png',
  body: 'Look for it <text color="textAccent">under More</text>.',
};

/** Buttons that open the app's dialogs, except dialogs that change the account. */
const table = {
  InfoDrawer: opener(() =>
    modalPortal.show('InfoDrawer', {
      title: 'Probe disconnected',
      heroIcon: 'caution',
      heroIconColor: 'textDestructiveSecondary',
      bodyText: 'Move the hub closer to your appliance.',
      subBodyText: 'The cook goes on.',
      hasCheck: true,
      buttons: [
        { children: 'Reconnect', variant: 'primary', closeOnPress: true },
        { children: 'Ignore', variant: 'transparent', closeOnPress: true },
      ],
    }),
  ),
  'InfoDrawer with an illustration': opener(() =>
    modalPortal.show('InfoDrawer', {
      title: 'Sent',
      heroIcon: 'sentSuccess',
      heroType: 'illustration',
      bodyText: 'We answer within a day.',
      buttons: [{ children: 'Done', variant: 'secondary', closeOnPress: true }],
    }),
  ),
  'InfoModal by name': opener(() =>
    modalPortal.show('InfoModal', {
      title: 'Remove the probe',
      description: 'Do you want to remove this probe? Cooks go on.',
      warning: 'This can’t be undone.',
      buttons: [
        { text: 'Cancel', closeOnPress: true },
        { text: 'Remove', color: 'danger', closeOnPress: true },
      ],
    }),
  ),
  'InfoModal of a screen': (
    <SampleOpener>
      {(isOpen, close) => (
        <InfoModal
          isOpen={isOpen}
          onClose={close}
          heroIcon="infoSquare"
          title="Keep warm"
          body="The cooker keeps your food warm for ten hours."
          error="The cooker did not answer."
          buttons={[{ children: 'Close', variant: 'secondary', onPress: close }]}
        />
      )}
    </SampleOpener>
  ),
  DeprecatedModal: (
    <SampleOpener>
      {(isOpen, close) => (
        <DeprecatedModal
          isOpen={isOpen}
          onBackdropPress={close}
          size="small"
          title="Older dialog"
          description="Content"
          buttons={[{ text: 'Close', onPress: close }]}
        />
      )}
    </SampleOpener>
  ),
  Drawer: (
    <SampleOpener>
      {(isOpen, close) => (
        <Drawer isOpen={isOpen} onClose={close}>
          <TimePicker selectedTime={90} />
          <Button variant="transparent" size="large" onPress={close}>
            Close
          </Button>
        </Drawer>
      )}
    </SampleOpener>
  ),
  AnnouncementModal: opener(() =>
    modalPortal.show('AnnouncementModal', {
      title: 'What’s new',
      slides: [
        { ...slide, header1: 'Faster', header2: '2x' },
        { ...slide, header1: 'Calmer' },
      ],
    }),
  ),
  ApplianceLimitReachedDrawer: opener(() => modalPortal.show('ApplianceLimitReachedDrawer')),
  AppUpdateModal: opener(() => modalPortal.show('AppUpdateModal', { deviceId: '' })),
  BatteryOptimizationModal: opener(() => modalPortal.show('BatteryOptimizationModal')),
  CameraPermissionModal: opener(() => modalPortal.show('CameraPermissionModal')),
  TroubleshootEmailDrawer: opener(() => modalPortal.show('TroubleshootEmailDrawer')),
};

/**
 * Keeps the order of the table. The annotation makes the compiler check that each value is a React
 * element, so a bare function entered without opener or SampleOpener is rejected here.
 */
export const dialogSamples: readonly LibraryEntry[] = Object.entries(table);

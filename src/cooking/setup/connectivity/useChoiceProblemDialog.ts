/*
 * Shows an information dialog for a problem that a press on an entry has met. `dialogActions`
 * gives each problem at most one action, and the returned function builds the texts and buttons
 * for the entry before it hands them to `modalPortal`. Going on passes the entry to `select`
 * despite the problem. Updating closes the drawer first and then navigates with the entry's
 * `deviceId`.
 */
import { DeviceModelCategoryMap, SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import type { ModalButtonRecord } from '@/ui/design/legacy/ModalButton';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { SelectedDevice } from './entries';
import type { ChoiceProblem } from './pressOutcome';

/** For each dialog, the action that it offers besides closing it. */
const dialogActions: Readonly<Record<ChoiceProblem, 'contact' | 'goOn' | 'update' | undefined>> = {
  probeDisconnected: 'contact',
  sensorFailure: 'contact',
  notAvailable: undefined,
  lowBattery: 'goOn',
  notEnoughBattery: 'goOn',
  hubBatteryLow: 'goOn',
  probeBatteryLow: 'goOn',
  updateFirmware: 'update',
};

interface Options {
  deviceType: string;
  select: (entry: SelectedDevice) => void;
  /** Closes the drawer, then calls `next`. */
  closeThen: (next: () => void) => void;
}

/** Returns a function that opens a dialog about why an entry can't or shouldn't be chosen. */
export function useChoiceProblemDialog({ deviceType, select, closeThen }: Options) {
  const { t } = useTranslation('portal', { keyPrefix: 'statusModal' });
  const { t: tCommon } = useTranslation('common');
  const { navigate } = useAppNavigation();
  const { isAvailableHours, handleContactSupport } = useContactUs();

  return (problem: ChoiceProblem, entry: SelectedDevice) => {
    const { deviceId, subDeviceId } = entry;
    // A device type without a category counts as a smart cooker, and a category without a short
    // code becomes 'SC', so the translation key below never ends in undefined.
    const shortCode = getShortCode(DeviceModelCategoryMap[deviceType] ?? SMART_COOKER_CATEGORY) ?? 'SC';
    const kind = tCommon(subDeviceId ? 'deviceShortName.ST' : `deviceCategoryName.${shortCode}`);
    const buttons: Record<'contact' | 'goOn' | 'update', ModalButtonRecord> = {
      contact: {
        text: t('contact'),
        onPress: () => (isAvailableHours ? handleContactSupport() : closeThen(handleContactSupport)),
      },
      goOn: { text: t('continue'), color: 'textDestructionPrimary', onPress: () => select(entry) },
      update: {
        text: t('update'),
        color: 'textAccent',
        onPress: () => closeThen(() => navigate(SCREENS.FIRMWARE_UPDATE_FROM_MORE, { deviceId })),
      },
    };
    const action = dialogActions[problem];
    // These two problems label the closing button 'cancel', the others 'gotIt'. A disconnected
    // probe also offers contact, yet its closing button says 'gotIt'.
    const isOffer = problem === 'sensorFailure' || problem === 'updateFirmware';
    // The problem itself is the text key: 'lowBattery' takes its title from `lowBattery` and its
    // description from `lowBatteryDescription`. A new problem therefore needs both texts as well
    // as an entry in `dialogActions`.
    modalPortal.show('InfoModal', {
      title: t(problem, { deviceType: kind }),
      description: t(`${problem}Description`, { deviceType: kind }),
      size: action === 'contact' ? 'medium' : 'small',
      buttons: [{ text: t(isOffer ? 'cancel' : 'gotIt') }, ...(action ? [buttons[action]] : [])].map(
        (button) => ({
          ...button,
          closeOnPress: true,
        }),
      ),
    });
  };
}

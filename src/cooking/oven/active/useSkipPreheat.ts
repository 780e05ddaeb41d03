/*
 * Sends the command to skip preheating, either at once or after the user confirms it in a warning
 * drawer. A flag in storage decides which way is taken, and the drawer's checkbox sets that flag.
 * Both ways end in the same `skip`, whose request is tracked so that callers can show it as
 * loading.
 */
import { hasSkippedPreheat } from '@/devices/cooks/commands/ovenChecks';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { getStorageBoolean, setStorageItem } from '@/state/access/storage';
import { getStore } from '@/state/access/store';
import { distinctNameSelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import type { OvenCookIds } from './useToafActiveCook';

/** Storage key. It is set when the user has turned off the warning. */
const WARNING_HIDDEN = 'dontShow.skipPreheatWarning';

/** Returns a function that skips preheating after a warning, and whether the oven is still handling this command. */
export function useSkipPreheat({ deviceId, processId }: OvenCookIds) {
  const { t } = useTranslation('portal', { keyPrefix: 'skipPreheatDrawer' });
  const { skipPreheat } = useSliceActions('Device');
  const command = useTrackedCommands(deviceId);
  const closeDialogWithView = useCloseDialogWithView(processId);
  const skip = () =>
    void skipPreheat({
      deviceId,
      sessionId: processId,
      requestId: command.follow(hasSkippedPreheat(processId)),
    });

  function confirmAndSkip() {
    // Storage is read at each press, so a flag set in an earlier drawer counts without a new
    // render.
    if (getStorageBoolean(WARNING_HIDDEN)) {
      skip();
      return;
    }
    closeDialogWithView(
      modalPortal.show('InfoDrawer', {
        title: t('title'),
        subtitle: distinctNameSelector(getStore().getState(), { deviceId }),
        titleColor: 'surfaceDestructiveSecondary',
        bodyText: t('description'),
        hasCheck: true,
        // Neither button writes this flag, so hiding the warning is a separate choice from
        // skipping. Once it is stored, later calls return early above.
        onChecked: () => setStorageItem(WARNING_HIDDEN, true),
        buttons: [
          {
            children: t('button1'),
            variant: 'secondary',
            actionKey: 'skip',
            closeOnPress: true,
            onPress: skip,
          },
          { children: t('button2'), variant: 'transparent', closeOnPress: true },
        ],
      }),
    );
  }
  return { isLoading: command.isBusy, ask: confirmAndSkip };
}

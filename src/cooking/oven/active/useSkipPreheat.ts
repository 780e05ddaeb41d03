import { hasSkippedPreheat } from '@/devices/cooks/commands/ovenChecks';
import { useJudgedCommands } from '@/devices/cooks/commands/useJudgedCommands';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { getStorageBoolean, setStorageItem } from '@/state/access/storage';
import { getStore } from '@/state/access/store';
import { distinctNameSelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import type { OvenCookIds } from './useToafActiveCook';

/** Set once the user wants no more warning. */
const WARNING_HIDDEN = 'dontShow.skipPreheatWarning';

/** Lets an oven cook before it is hot, after a warning. */
export function useSkipPreheat({ deviceId, processId }: OvenCookIds) {
  const { t } = useTranslation('portal', { keyPrefix: 'skipPreheatDrawer' });
  const { skipPreheat } = useSliceActions('Device');
  const command = useJudgedCommands(deviceId);
  const own = useOwnDialog(processId);
  const skip = () =>
    void skipPreheat({
      deviceId,
      sessionId: processId,
      requestId: command.follow(hasSkippedPreheat(processId)),
    });

  function ask() {
    if (getStorageBoolean(WARNING_HIDDEN)) {
      skip();
      return;
    }
    own(
      modalPortal.show('InfoDrawer', {
        title: t('title'),
        subtitle: distinctNameSelector(getStore().getState(), { deviceId }),
        titleColor: 'surfaceDestructiveSecondary',
        bodyText: t('description'),
        hasCheck: true,
        onChecked: () => setStorageItem(WARNING_HIDDEN, true),
        buttons: [
          { children: t('button1'), variant: 'secondary', deed: 'skip', closeOnPress: true, onPress: skip },
          { children: t('button2'), variant: 'transparent', closeOnPress: true },
        ],
      }),
    );
  }
  return { isLoading: command.isBusy, ask };
}

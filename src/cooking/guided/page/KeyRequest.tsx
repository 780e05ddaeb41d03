import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { operatingStateSelector } from '@/state/device/selectors';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';

/** Sends somebody to the recipe's cooker, which begins nothing before its key is pressed. */
export function KeyRequest({ recipeId }: { recipeId: string }) {
  const { t } = useTranslation('portal', { keyPrefix: 'setDeviceModal' });
  const isAsked = useAppSelector((state) => {
    const deviceId = currentDeviceIdSelector(state, { recipeId });
    return operatingStateSelector(state, { deviceId }) === OPERATING_STATE.PENDING_COOKING;
  });
  const text = isAsked ? t('title') : undefined;
  return (
    <SpokenStatus text={text}>
      {text && (
        <Typography variant="h6" textAlign="center" style={{ textTransform: 'uppercase' }}>
          {text}
        </Typography>
      )}
    </SpokenStatus>
  );
}

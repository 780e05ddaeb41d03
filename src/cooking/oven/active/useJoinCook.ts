import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useTranslation } from '@/i18n/useTranslation';
import { useErrorToast } from '@/state/hooks/useErrorToast';
import type { ButtonProps } from '@/ui/design/controls/Button';

interface Cook {
  deviceId: string;
  sessionId: string;
}

/** Returns whether the user takes part in a shared oven's cook, and the button to join it. */
export function useJoinCook({ deviceId, sessionId }: Cook) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenActiveCook' });
  const sharing = useDeviceSharing({ deviceId, sessionId });
  const { cookJoinResult, cookLeaveResult, showJoinCook, isLoadingSessionsCookingHistory } = sharing;
  useErrorToast({ error: cookJoinResult.error, deviceId });
  useErrorToast({ error: cookLeaveResult.error, deviceId });
  const joinButton: ButtonProps = {
    variant: 'primary',
    children: t('joinCook'),
    disabled: cookJoinResult.loading,
    onPress: sharing.handleJoinCook,
  };
  return {
    isJoined: sharing.isJoinedCook({ sessionId }),
    /** Whether the user started the cook. Also true if nobody is known to have started it. */
    isOwn: sharing.createdByMe,
    mayJoin: showJoinCook,
    isLoadingPeople: isLoadingSessionsCookingHistory,
    joinButton,
    isJoining: cookJoinResult.loading,
  };
}

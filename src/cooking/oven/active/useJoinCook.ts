import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useTranslation } from '@/i18n/useTranslation';
import { useErrorToast } from '@/state/hooks/useErrorToast';
import type { ButtonProps } from '@/ui/design/controls/Button';

interface Cook {
  deviceId: string;
  sessionId: string;
}

/** Whether the user takes part in the cook of a shared oven, and the button for those who may. */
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
    /** The user has begun it, or nobody knows who has. */
    isOwn: sharing.createdByMe,
    mayJoin: showJoinCook,
    isLoadingPeople: isLoadingSessionsCookingHistory,
    joinButton,
    isJoining: cookJoinResult.loading,
  };
}

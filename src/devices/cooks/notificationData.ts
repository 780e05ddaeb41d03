import { config } from '@/base/config';

/** By this, which a cooker's cook carries, the cloud knows whom to send its alerts. */
export const getNotificationData = ({ userId, title }: { userId: string; title?: string }): string =>
  JSON.stringify({
    user_id: userId,
    title: title || 'Calculator',
    env: config.ENV || 'DEV',
    version: config.API_VERSION || 'dev',
  });

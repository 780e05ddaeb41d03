import { config } from '@/base/config';

/** Returns data that a cooker's cook includes, so that the cloud knows whom to notify. */
export const getNotificationData = ({ userId, title }: { userId: string; title?: string }): string =>
  JSON.stringify({
    user_id: userId,
    title: title || 'Calculator',
    env: config.ENV || 'DEV',
    version: config.API_VERSION || 'dev',
  });

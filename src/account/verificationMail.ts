/** Minimum time between two verification mails, unless the user's address has changed. */
export const EMAIL_MAX_SEND_RATE_SECONDS = 60;

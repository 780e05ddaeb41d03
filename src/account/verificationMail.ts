/** The least time between two verification mails that a person asks for. */
export const EMAIL_MAX_SEND_RATE_SECONDS = 60;

/** Topic that nobody uses. The broker's response to a request for it confirms the messages that were sent before. */
export const UNUSED_TOPIC = 'receipt';

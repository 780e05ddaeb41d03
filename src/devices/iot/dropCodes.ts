/** How a connection to the message broker ended: its socket failed, or the other end closed it. */
export const SOCKET_ERROR_CODE = 7;
export const SOCKET_CLOSED_ERROR_CODE = 8;

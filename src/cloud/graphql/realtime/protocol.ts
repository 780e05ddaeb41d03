import type { GraphQLFormattedError } from 'graphql';

/** Messages from the service. Those with an `id` belong to one subscription. */
export type ServerMessage =
  | { type: 'connection_ack'; payload?: { connectionTimeoutMs?: number } }
  | { type: 'connection_error'; payload?: ErrorPayload }
  | { type: 'ka' }
  | { type: 'start_ack'; id: string }
  | { type: 'data'; id: string; payload: { data?: Record<string, unknown> | null } }
  | { type: 'error'; id?: string; payload?: ErrorPayload }
  | { type: 'complete'; id: string };

export type ServiceError = GraphQLFormattedError & { errorType?: string };

interface ErrorPayload {
  errors?: ServiceError[];
}

const isTokenError = ({ message, errorType }: ServiceError) => /^Unauthorized/.test(errorType ?? message);

export const isUnauthorized = ({ errors = [] }: ErrorPayload = {}) => errors.some(isTokenError);

/**
 * Returns the error with the same message for every rejected token. Only the type of the authoriser's errors is
 * reliable, not their message.
 */
export const normalizeTokenError = (error: ServiceError): ServiceError =>
  isTokenError(error) ? { ...error, message: 'Unauthorized' } : error;

export interface Authorization {
  host: string;
  Authorization: string;
}

export const SUBPROTOCOL = 'graphql-ws';

/** Returns the endpoint's host name, which is part of the authorisation. */
export const getHost = (endpoint: string) => endpoint.replace(/^\w+:\/\//, '').split('/')[0] ?? '';

/** Returns the address for the socket. The address contains the authorisation, because the socket has no headers. */
export function getSocketUrl(endpoint: string, authorization: Authorization): string {
  const address = endpoint.replace(/^http/, 'ws');
  // Use the separate domain that the service has for sockets. If the endpoint is on a domain of the maker, use a path
  // instead.
  const socket = address.includes('.appsync-api.')
    ? address.replace('.appsync-api.', '.appsync-realtime-api.')
    : `${address}/realtime`;
  const encode = (value: object) => encodeURIComponent(btoa(JSON.stringify(value)));
  return `${socket}?header=${encode(authorization)}&payload=${encode({})}`;
}

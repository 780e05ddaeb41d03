import type { GraphQLFormattedError } from 'graphql';

/** What the service says over the socket; messages with an `id` belong to one subscription. */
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

const isRefusedToken = ({ message, errorType }: ServiceError) => /^Unauthorized/.test(errorType ?? message);

export const isUnauthorized = ({ errors = [] }: ErrorPayload = {}) => errors.some(isRefusedToken);

/** Where the service's authoriser answers, only the error's type is certain; elsewhere the message says that a token was refused. */
export const nameRefusedToken = (error: ServiceError): ServiceError =>
  isRefusedToken(error) ? { ...error, message: 'Unauthorized' } : error;

export interface Authorization {
  host: string;
  Authorization: string;
}

export const SUBPROTOCOL = 'graphql-ws';

/** The host that signs in for an endpoint. */
export const hostOf = (endpoint: string) => endpoint.replace(/^\w+:\/\//, '').split('/')[0] ?? '';

/** Where the socket connects. A socket has no headers, so the authorisation is in the address. */
export function socketAddress(endpoint: string, authorization: Authorization): string {
  const address = endpoint.replace(/^http/, 'ws');
  // The service's own domains have a sister for sockets; a domain of the maker's has a path.
  const socket = address.includes('.appsync-api.')
    ? address.replace('.appsync-api.', '.appsync-realtime-api.')
    : `${address}/realtime`;
  const encode = (value: object) => encodeURIComponent(btoa(JSON.stringify(value)));
  return `${socket}?header=${encode(authorization)}&payload=${encode({})}`;
}

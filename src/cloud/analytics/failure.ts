import { HttpError } from '@/cloud/rest/http';

/** Returns what may be logged about a failed request. Headers, query and response contain keys and personal data. */
export function describeFailure(error: unknown) {
  const status = error instanceof HttpError ? error.response.status : undefined;
  return { status, message: error instanceof Error ? error.message : String(error) };
}

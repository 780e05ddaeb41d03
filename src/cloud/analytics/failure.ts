import { HttpError } from '@/cloud/rest/http';

/** What the log may know of a failed request: no header, no query and no answer, which hold keys and people's data. */
export function describeFailure(error: unknown) {
  const status = error instanceof HttpError ? error.response.status : undefined;
  return { status, message: error instanceof Error ? error.message : String(error) };
}

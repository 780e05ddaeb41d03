import { hyphenateSync } from 'hyphen/en-us';

/** Adds soft hyphens to a name, so that it can break on a narrow card. */
export const hyphenateName = (name: string): string => hyphenateSync(name);

import { hyphenateSync } from 'hyphen/en-us';

/** A name with marks where a narrow card may break its words. */
export const hyphenateName = (name: string): string => hyphenateSync(name);

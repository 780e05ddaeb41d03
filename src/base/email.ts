/**
 * Matches a whole text against one address pattern, built from smaller ones.
 */
const ATOM = String.raw`[^<>()[\]\\.,;:@"\s]+`;
const LOCAL_PART = String.raw`(?:${ATOM}(?:\.${ATOM})*|".+")`;
const DOMAIN = String.raw`(?:\[\d{1,3}(?:\.\d{1,3}){3}\]|(?:[a-z\d-]+\.)+[a-z]{2,})`;
const ADDRESS = new RegExp(`^${LOCAL_PART}@${DOMAIN}$`);

/**
 * Lower-casing comes first because the domain pattern lists only small letters.
 */
export const isValidEmail = (value: unknown): boolean => ADDRESS.test(String(value).toLowerCase());

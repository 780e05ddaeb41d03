import * as z from 'zod/mini';

// These checks measure texts in UTF-16 units, as the services do. The library's own checks count an emoji as one.
const atLeast = (length: number, message: string) =>
  z.refine<string>((value) => value.length >= length, message);
const atMost = (length: number, message: string) =>
  z.refine<string>((value) => value.length <= length, message);

/** Maximum lengths of names in UTF-16 units, without spaces at the start and end. */
export const USER_FIRST_NAME_MAX_LENGTH = 40;
export const USER_LAST_NAME_MAX_LENGTH = 80;
const PASSWORD_MIN_LENGTH = 8;

// Returns the schema of a first or last name. Its error messages are translation keys.
const name = (group: 'firstName' | 'lastName', maxLength: number) =>
  z.string().check(
    z.trim(),
    atLeast(1, `errors:validation.${group}.required`),
    atMost(maxLength, `errors:validation.${group}.maxLength`),
    // Reject commas: the services store a user's name as "last, first".
    z.refine((value) => !value.includes(','), `errors:validation.${group}.invalid`),
  );

export const firstNameSchema = name('firstName', USER_FIRST_NAME_MAX_LENGTH);
export const lastNameSchema = name('lastName', USER_LAST_NAME_MAX_LENGTH);

/**
 * Schema of an email address. Removes spaces around it, because keyboards add one after an address that they complete.
 */
export const emailSchema = z
  .string()
  .check(
    z.trim(),
    z.email('errors:validation.email.invalid'),
    atLeast(1, 'errors:validation.email.required'),
  );

export const passwordSchema = z
  .string()
  .check(atLeast(PASSWORD_MIN_LENGTH, 'errors:validation.password.minLength'));

/** All fields of an account. Each form picks the ones it needs. */
export const userSchema = z.object({
  firstName: firstNameSchema,
  lastName: lastNameSchema,
  email: emailSchema,
  password: passwordSchema,
});

/** Whether the object has at least one key. An undefined value counts, too. */
export const requiresOneField = (record: object): boolean => Object.keys(record).length > 0;

export const updateNameSchema = z
  .object({ firstName: z.optional(firstNameSchema), lastName: z.optional(lastNameSchema) })
  .check(z.refine(requiresOneField));

/** Accepts any password: old ones may be shorter than the minimum for new ones. */
export const signInSchema = z.object({ email: emailSchema, password: z.string() });

import * as z from 'zod/mini';

// The library's own lengths count an emoji once, which the services don't.
const atLeast = (length: number, message: string) =>
  z.refine<string>((value) => value.length >= length, message);
const atMost = (length: number, message: string) =>
  z.refine<string>((value) => value.length <= length, message);

/** In UTF-16 units, without the blanks around the name. */
export const USER_FIRST_NAME_MAX_LENGTH = 40;
export const USER_LAST_NAME_MAX_LENGTH = 80;
const PASSWORD_MIN_LENGTH = 8;

// A rule's message is the key of its text.
const name = (group: 'firstName' | 'lastName', maxLength: number) =>
  z.string().check(
    z.trim(),
    atLeast(1, `errors:validation.${group}.required`),
    atMost(maxLength, `errors:validation.${group}.maxLength`),
    // The services write a person's name as "last, first".
    z.refine((value) => !value.includes(','), `errors:validation.${group}.invalid`),
  );

export const firstNameSchema = name('firstName', USER_FIRST_NAME_MAX_LENGTH);
export const lastNameSchema = name('lastName', USER_LAST_NAME_MAX_LENGTH);

/** Keyboards add a blank after an address that they complete. */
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

/** Forms pick the fields that they ask for. */
export const userSchema = z.object({
  firstName: firstNameSchema,
  lastName: lastNameSchema,
  email: emailSchema,
  password: passwordSchema,
});

/** Whether the record has a member, whatever its value. */
export const requiresOneField = (record: object): boolean => Object.keys(record).length > 0;

export const updateNameSchema = z
  .object({ firstName: z.optional(firstNameSchema), lastName: z.optional(lastNameSchema) })
  .check(z.refine(requiresOneField));

/** An old password may be shorter than a new one must be. */
export const signInSchema = z.object({ email: emailSchema, password: z.string() });

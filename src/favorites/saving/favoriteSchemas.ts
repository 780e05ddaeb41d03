import * as z from 'zod/mini';
import { validateTextInput } from '@/base/text';

/** Longest name in UTF-16 code units, not counting spaces around it. */
export const FAVORITE_NAME_MAX_CHAR = 30;

// Returns the translation key of the message for a broken rule.
const message = (rule: string) => `errors:validation.favoriteName.${rule}`;

export const favoriteNameSchema = z.string().check(
  z.trim(),
  z.refine((name) => name.length > 0, message('required')),
  z.refine((name) => name.length <= FAVORITE_NAME_MAX_CHAR, message('maxLength')),
  z.refine(validateTextInput, message('invalidCharacter')),
);
export const notesSchema = z.optional(z.string());
export const favoriteSchema = z.object({ name: favoriteNameSchema, notes: notesSchema });

import * as z from 'zod/mini';
import { validateTextInput } from '@/base/text';

/** In UTF-16 units, without the blanks around the name. */
export const FAVORITE_NAME_MAX_CHAR = 30;

// A rule's message is the key of its text.
const message = (rule: string) => `errors:validation.favoriteName.${rule}`;

export const favoriteNameSchema = z.string().check(
  z.trim(),
  z.refine((name) => name.length > 0, message('required')),
  z.refine((name) => name.length <= FAVORITE_NAME_MAX_CHAR, message('maxLength')),
  z.refine(validateTextInput, message('invalidCharacter')),
);
export const notesSchema = z.optional(z.string());
export const favoriteSchema = z.object({ name: favoriteNameSchema, notes: notesSchema });

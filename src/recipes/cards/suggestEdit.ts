import { AppConstants } from '@/platform/appConstants';
import { openLink } from '@/platform/links/openLink';
import { showSystemAlert } from '@/platform/systemDialogs';

interface Subject {
  recipe_id?: string;
  name?: string;
}

/** Returns a link that opens a new mail to the support team. */
export function getSuggestionMailLink({ recipe_id = '', name = '' }: Subject): string {
  const body = [
    `Recipe Name: ${name}`,
    'Recipe ID:',
    recipe_id,
    '',
    'Your message goes below',
    '-'.repeat(27),
    '',
  ].join('\n');
  const subject = encodeURIComponent(`Suggesting edit for: ${name}`);
  return `mailto:${AppConstants.email}?subject=${subject}&body=${encodeURIComponent(body)}`;
}

/** Lets the user report a mistake in a recipe to the support team by mail. */
export async function suggestEdit(recipe: Subject): Promise<void> {
  if (await openLink(getSuggestionMailLink(recipe))) return;
  showSystemAlert('Mail app does not support mailto links', `You can write to ${AppConstants.email}.`);
}

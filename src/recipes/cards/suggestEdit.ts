import { AppConstants } from '@/platform/appConstants';
import { openLink } from '@/platform/links/openLink';
import { tell } from '@/platform/tell';

interface Subject {
  recipe_id?: string;
  name?: string;
}

/** The address that begins a mail to the support. */
export function getEditLink({ recipe_id = '', name = '' }: Subject): string {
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

/** Lets somebody tell the support what is wrong with a recipe. */
export async function suggestEdit(recipe: Subject): Promise<void> {
  if (await openLink(getEditLink(recipe))) return;
  tell('Mail app does not support mailto links', `You can write to ${AppConstants.email}.`);
}

/*
 * Serves the maker's terms, privacy policy and product list as small HTML pages. The texts are
 * fixed in a table keyed by the full path. The outer call of answerWebsite sets the folder, and
 * the function that it returns joins this folder with the rest of the path to find an entry. The
 * entry's sections become headings and paragraphs, which page() wraps under the title.
 */
import { HttpError, type HttpRequest, type HttpResponse } from '../frame/http.ts';
import { page } from '../frame/page.ts';

interface WebsitePage {
  title: string;
  sections: [heading: string, text: string][];
}

/**
 * A key has to equal the folder plus the rest of the path, without a slash at the end, or the page
 * can't be found.
 */
const pages: Record<string, WebsitePage> = {
  '/pages/terms-of-service': {
    title: 'Terms of Service',
    sections: [
      [
        'Your account',
        'You need an account to use the Torvel app. Keep your password to yourself, and tell us when you think that somebody else knows it.',
      ],
      [
        'Cooking with the app',
        'The app helps you to watch and control your appliances from elsewhere. It does not replace a look at the stove: never leave food on high heat without somebody at home.',
      ],
      [
        'Sharing appliances',
        'People with whom you share an appliance can see it, and control it if you let them. You can take an appliance back at any time.',
      ],
      [
        'What you publish',
        'Comments and photos stay yours. You allow us to show them in the app. We remove what insults or endangers others.',
      ],
      [
        'Changes',
        'When these terms change, the app tells you before the new ones apply. You can delete your account if you do not agree.',
      ],
    ],
  },
  '/pages/privacy': {
    title: 'Privacy Policy',
    sections: [
      [
        'What we know',
        'Your name and e-mail address, the appliances that you registered, and the cooks that you started with them.',
      ],
      [
        'What we use it for',
        'To run your appliances, to send the alerts that you asked for, and to find faults in the app.',
      ],
      ['Who else sees it', 'Nobody but the people with whom you share an appliance. We sell no data.'],
      [
        'Your choice',
        'Delete your account in the app under Account Information, and everything that we know of you goes with it.',
      ],
    ],
  },
  '/products': {
    title: 'Our Products',
    sections: [
      ['Torvel Quill', 'The wireless thermometer with up to four probes.'],
      ['Torvel Cooker', 'The pressure cooker that releases its steam by itself.'],
      ['Torvel MiniOven', 'Nine ovens in one, on a corner of the counter.'],
    ],
  },
};

/** The pages of the maker's web site to which the app links. */
export const answerWebsite =
  (folder: string) =>
  (_request: HttpRequest, path: string): HttpResponse => {
    // With the folder '/pages', the path '/privacy' gives '/pages/privacy'. With '/products', the
    // path '/' gives '/products' itself. The folder '/pages' alone has no entry and ends in a 404.
    const found = pages[path === '/' ? folder : folder + path];
    if (!found) throw new HttpError(404, 'NotFound');
    // Headings and texts go into the markup unchanged, so they have to be written as valid HTML.
    const body = found.sections.map(([heading, text]) => `<h2>${heading}</h2><p>${text}</p>`).join('\n');
    return page(found.title, body);
  };

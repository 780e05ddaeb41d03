import { beforeEach, expect, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { preloadDialogs } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { createTwentyResults, openHelp } from './testing';

await Promise.all([
  import('./home/Help'),
  import('./home/HelpSelectCategory'),
  import('./faq/Faq'),
  import('./faq/FaqDetails'),
  import('./troubleshooting/Troubleshooting'),
  import('./troubleshooting/TroubleshootingDetails'),
  preloadDialogs('CallUsModal'),
]);

beforeEach(() => page.viewport(360, 640));

const question = 'Combien de temps faut-il pour charger une sonde complètement?';
const problem = 'L’application ne trouve pas mon nouvel appareil';
const see = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();

async function search(answer: unknown) {
  await openHelp([{ name: 'Help' }], { '/search': answer });
  await page.getByRole('textbox').fill('sonde');
  await userEvent.keyboard('{Enter}');
}

const showCallDialog = (time: string) => async () => {
  vi.spyOn(Date, 'now').mockReturnValue(Date.parse(time));
  await openHelp([{ name: 'Help' }]);
  modalPortal.show('CallUsModal');
  await expect.element(page.getByRole('dialog')).toBeVisible();
};

testGallery({
  name: 'help',
  minTexts: 3,
  views: {
    home: () => openHelp([{ name: 'Help' }]),
    async tips() {
      await openHelp([{ name: 'Help' }]);
      await page.getByRole('textbox').click();
      await see('CONSEILS DE RECHERCHE');
    },
    async results() {
      await search(createTwentyResults());
      await see('Question C1');
    },
    async 'no-results'() {
      await search([]);
      await see('Suggestions');
    },
    category: () =>
      openHelp([
        {
          name: 'HelpSelectCategory',
          params: { key: 'faq', forwardRoute: 'Faq', selectCategorySource: 1, searchIndices: ['faq'] },
        },
      ]),
    async questions() {
      const faq = [question, 'Comment?'].map((text, index) => ({ faq_id: `${index}`, question: text }));
      await openHelp([{ name: 'Faq', params: { deviceCategoryId: 'Q', title: 'Torvel Quill' } }], {
        '/sections-faq': [{ faq }],
      });
      await see(question);
    },
    async answer() {
      const faq = {
        faq_id: 'F',
        question,
        answer: 'Dix minutes.',
        link: { text: 'En savoir plus', url: 'https://torvel.example' },
      };
      const steps = [
        { step_id: '1', title: 'Ouvrez l’application et choisissez une sonde' },
        { step_id: '2' },
      ];
      await openHelp([{ name: 'FaqDetails', params: { faq } }], {
        '/instructions-steps': [
          { instruction_id: '1', horizontal: true, steps },
          {
            instruction_id: '2',
            steps: [{ step_id: '3', description: 'Essuyez bien la sonde.' }],
            description: 'Voilà!',
          },
        ],
      });
      await see('SOLUTION 2');
    },
    async problems() {
      const troubleshooting = [{ troubleshooting_id: 'T', title: problem }];
      await openHelp([{ name: 'Troubleshooting' }], {
        '/sections-troubleshooting': [{ title: 'Connexion', troubleshooting }],
      });
      await see(problem);
    },
    async solutions() {
      const troubleshooting = { troubleshooting_id: 'T', title: problem };
      await openHelp([{ name: 'TroubleshootingDetails', params: { troubleshooting } }], {
        '/solutions': [{ solution_id: 'S', issue: 'Le Bluetooth est désactivé', solution: 'Activez-le.' }],
      });
      await see('Activez-le.');
    },
    'call-open': showCallDialog('2026-01-16T13:00:00-05:00'),
    'call-closed': showCallDialog('2026-01-17T13:00:00-05:00'),
  },
});

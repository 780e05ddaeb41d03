/*
 * Renders the level, its two dialogs and the card of an earlier cook with fixed data, and hands
 * them to the shared gallery test. A separate test checks French texts in the doneness carousel
 * and the measuring guide. The views share one store and one set of sample amounts, so a change to
 * either affects several of them.
 */
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { ProbeMeasurement } from '@/cooking/setup/ProbeMeasurement';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { CalculatorCardModal } from './CalculatorCardModal';
import { CalculatorCookAgain } from './CalculatorCookAgain';
import { CalculatorLevel } from './CalculatorLevel';
import { TimesTempsInfoModal } from './TimesTempsInfoModal';

// Sets a phone-sized page before each test, because the number of card columns depends on the
// width.
beforeEach(() => page.viewport(360, 640));

const ignore = () => undefined;
const { store } = startTestStore();
/**
 * The provider gives the components their store, and the overlay host surrounds the page within
 * it.
 */
const createStage = (view: ReactNode) => (
  <Provider store={store}>
    <OverlayHost>
      <GalleryPage>{view}</GalleryPage>
    </OverlayHost>
  </Provider>
);

/**
 * The index supplies the varying values: "2 cups" has index 1, so its range is 200 to 400. The
 * last one is the chef's pick and has a long name, which tests how a narrow card breaks it.
 */
const amounts = ['1 cup', '2 cups', '3 cups', 'Family-Sized Pot'].map((name, index) => ({
  node_id: name,
  name,
  section_name: 'Amount',
  section_has_info: true,
  display_text: `${index + 1}`,
  data: {
    scale_amount: { min: index * 200, max: index * 200 + 200 },
    is_chef_pick: index === 3,
    info_description: 'feeds as many people, and leaves some for the next day.',
  },
}));

/**
 * The spinner is on, because isLoadingNodes is true. No probe address is given.
 */
const createLevel = (nodes: typeof amounts) =>
  createStage(
    <CalculatorLevel
      deviceId="pot"
      probeAddress={undefined}
      nodes={nodes}
      selectNode={ignore}
      openReconnectModal={ignore}
      isLoadingNodes={true}
      promptsDoNotShowAgain={{}}
    />,
  );

// The card of the earlier cook gets a cooking method and the last amount, so both of its details
// are filled.
testGallery({
  name: 'timesTemps',
  minTexts: 3,
  views: {
    level: createLevel(amounts),
    info: createStage(
      <TimesTempsInfoModal isOpen={true} closeModal={ignore} childrenNodes={amounts} title="Amount" />,
    ),
    prompt: createStage(
      <CalculatorCardModal
        prompt={{ type: 'indirectHeat', nodeId: 'Grill' }}
        closeModal={ignore}
        onProceed={ignore}
      />,
    ),
    cookAgain: createStage(
      <CalculatorCookAgain
        results={{ result_options: { name: 'Brown Rice With Vegetables', icon: 'ico_rice.png' } }}
        selectedNodes={[
          { node_id: 'Pressure', name: 'Pressure Cook', section_name: 'Cooking Method' },
          ...amounts.slice(3),
        ]}
        modelNumber="TP21-6-WIFI"
        onPress={ignore}
      />,
    ),
  },
});

// The same nodes go through the other branch of the level here: the section type makes them a
// carousel instead of cards.
test("the chef's recommendations and the measuring guide are in French", async () => {
  renderView(createLevel(amounts.map((node) => ({ ...node, section_type: 'carousel' as const }))));
  await expect.element(page.getByText('Choix du chef')).toBeVisible();
  // Rendered on its own, because the level shows the guide only for a section called Thickness and
  // a certain type of probe.
  renderView(createStage(<ProbeMeasurement hasWarning={true} />));
  await page.getByRole('button', { name: 'Touchez ici' }).click();
  await expect.element(page.getByText('mesurer vos aliments')).toBeVisible();
  await expect.element(page.getByText(/^Le résultat sera excellent/)).toBeVisible();
});

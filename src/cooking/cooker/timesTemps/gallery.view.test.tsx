import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { CalculatorCardModal } from './CalculatorCardModal';
import { CalculatorCookAgain } from './CalculatorCookAgain';
import { CalculatorLevel } from './CalculatorLevel';
import { TimesTempsInfoModal } from './TimesTempsInfoModal';

beforeEach(() => page.viewport(360, 640));

const ignore = () => undefined;
const { store } = startTestStore();
const draw = (view: ReactNode) => (
  <Provider store={store}>
    <OverlayHost>
      <GalleryPage>{view}</GalleryPage>
    </OverlayHost>
  </Provider>
);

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

testGallery({
  name: 'timesTemps',
  leastTexts: 3,
  views: {
    level: draw(
      <CalculatorLevel
        deviceId="pot"
        probeAddress={undefined}
        nodes={amounts}
        selectNode={ignore}
        openReconnectModal={ignore}
        isLoadingNodes={true}
        promptsDoNotShowAgain={{}}
      />,
    ),
    info: draw(
      <TimesTempsInfoModal isOpen={true} closeModal={ignore} childrenNodes={amounts} title="Amount" />,
    ),
    prompt: draw(
      <CalculatorCardModal
        prompt={{ type: 'indirectHeat', nodeId: 'Grill' }}
        closeModal={ignore}
        onProceed={ignore}
      />,
    ),
    cookAgain: draw(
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

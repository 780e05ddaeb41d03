import { Provider } from 'react-redux';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import {
  AmbientAlertsSelectorModal,
  RemoveFromHeatSelectorModal,
  RestTimeSelectorModal,
  TargetTempSelectorModal,
} from './ThermometerSelectors';

const range = { min: 75, max: 210 };
const { store } = startTestStore();
const draw = (dialog: React.ReactNode) => <Provider store={store}>{dialog}</Provider>;

testGallery({
  name: 'selectors',
  views: {
    target: draw(
      <TargetTempSelectorModal
        {...range}
        suggestedValue={145}
        checkboxText="Adjust the Remove From Heat Temp based on the new Target Temp."
      />,
    ),
    remove: draw(<RemoveFromHeatSelectorModal {...range} initialValue={140} targetTemp={145} />),
    rest: draw(<RestTimeSelectorModal suggestedValue={600} />),
    ambient: draw(<AmbientAlertsSelectorModal suggestedBottomValue={225} suggestedTopValue={275} />),
  },
  // The bar of a range comes after a second.
  settle: () => new Promise((resolve) => setTimeout(resolve, 1400)),
});

import { Provider } from 'react-redux';
import { testGallery } from '@/testing/gallery';
import { holdTimers } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { awaitStillPage } from '@/testing/stillPage';
import { startTestStore } from '@/testing/testStore';
import { TYPING_DELAY_MS } from './RangeBar';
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
    async ambient() {
      const fillBar = holdTimers(TYPING_DELAY_MS);
      renderView(draw(<AmbientAlertsSelectorModal suggestedBottomValue={225} suggestedTopValue={275} />));
      await awaitStillPage();
      fillBar();
    },
  },
});

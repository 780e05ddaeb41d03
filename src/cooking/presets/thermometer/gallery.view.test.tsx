/*
 * Renders the page with the preset results for the view gallery, in three situations: one food,
 * two foods with customised probes, and a food without a probe. The foods are variations of one
 * steak from the shared test nodes, with preparation steps added. Each view gets its own store, in
 * which the hub is connected to Wi-Fi.
 */
import { NavigationContainer } from '@react-navigation/native';
import { useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { MultiPresetResult } from '../multiPresets';
import { mockSelectionActions as actions, hubState, steakNodes } from '../testing';
import { ThermometerResultsView } from './ThermometerResultsView';

const { hub } = hubState.Device.uniqueDevices;
const { p1, p2, p4 } = hubState.Device.accessories.probes;
/**
 * The lookup can be undefined, which is why the node is only extended below if it exists.
 */
const result = steakNodes['root|beef|steak|Medium|results'];
const pre_cook_instructions = [
  { title: 'Insérez la sonde', description: 'Dans la partie la plus épaisse, loin des os.' },
  { title: 'Préchauffez le gril', description: 'Attendez que les grilles soient chaudes.' },
];
/**
 * Each level is copied before the instructions are added, because steakNodes is shared with other
 * tests and must stay unchanged.
 */
const steak: MultiPresetResult = {
  probe: p1,
  resultNode: result && { ...result, data: { results: { ...result.data?.results, pre_cook_instructions } } },
};
const doneness = steakNodes['root|beef|steak|Medium'];

function Results({ foods }: { foods: readonly MultiPresetResult[] }) {
  const { colors } = useTheme();
  // The initialiser runs once per mounted view. Creating the store directly in the body would
  // replace it, and lose its state, with each render.
  const [{ store }] = useState(() =>
    startTestStore({
      state: { Device: { ...hubState.Device, uniqueDevices: { hub: { ...hub, is_wifi_connected: 1 } } } },
    }),
  );
  return (
    <Provider store={store}>
      <NavigationContainer>
        <View style={{ flex: 1, backgroundColor: colors.surfacePrimaryBackground }}>
          <ThermometerResultsView
            deviceId="hub"
            nodes={steakNodes}
            multiPresetResults={foods}
            selectedNodes={[]}
            presetsSelectionActions={actions}
          />
        </View>
      </NavigationContainer>
    </Provider>
  );
}

// The view `lost` pairs p4, the probe that the results test treats as offline, with a second
// probe. Nicknames, a doneness and ambient limits are set there too, so that these optional parts
// show up.
testGallery({
  name: 'preset-results',
  minTexts: 8,
  views: {
    one: <Results foods={[steak]} />,
    lost: (
      <Results
        foods={[
          { ...steak, probe: p4, probeNickname: 'Le mien', donenessNode: doneness },
          {
            ...steak,
            probe: p2,
            probeNickname: 'Pour Amélie',
            donenessNode: doneness,
            additionalSettings: { ambientAlerts: { above: 450, below: 300 } },
          },
        ]}
      />
    ),
    none: <Results foods={[{ ...steak, probe: undefined }]} />,
  },
});

import { NavigationContainer } from '@react-navigation/native';
import { useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { ToafResultsView } from './ToafResultsView';
import { ovenState, salmon, toast } from './testing';

function Results({ preset, probeAddress }: { preset: CalculatorAppTree; probeAddress?: string }) {
  const { colors } = useTheme();
  const [{ store }] = useState(() => startTestStore({ state: ovenState }));
  return (
    <Provider store={store}>
      <NavigationContainer>
        <View style={{ flex: 1, backgroundColor: colors.surfacePrimaryBackground }}>
          <ToafResultsView
            deviceId="oven"
            probeAddress={probeAddress}
            selectedNodes={[]}
            resultNode={preset}
          />
        </View>
      </NavigationContainer>
    </Provider>
  );
}

testGallery({
  name: 'oven-presets',
  minTexts: 3,
  views: {
    clock: <Results preset={salmon} />,
    probe: <Results preset={salmon} probeAddress="p1" />,
    probeOnly: <Results preset={{ ...salmon, data: { ...salmon.data, temp_based_only: true } }} />,
    toast: <Results preset={toast} />,
  },
});

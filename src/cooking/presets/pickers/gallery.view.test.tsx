import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { mockSelectionActions as actions, hubState, steakDonenesses, steakNodes } from '../testing';
import { DonenessSelection } from './DonenessSelection';
import { PresetsSlider } from './PresetsSlider';
import { ProbeThicknessPicker } from './ProbeThicknessPicker';
import { ThermometerDonenessSelection } from './ThermometerDonenessSelection';

const doNothing = () => undefined;
/**
 * The app inserts a folder for the picture size after the last slash of an address. So the picture ends with a comment
 * that contains a slash.
 */
const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 120"><ellipse cx="120" cy="60" rx="100" ry="50" fill="#a54"/></svg>',
)}<!--/-->`;

const measure = (unit: string, ...values: number[][]) =>
  values.map((value) => ({
    node_id: `${value}`,
    path: `root|${value}`,
    name: `${value.join(' - ')} ${unit}`,
    section_key: unit === 'in' ? 'thickness' : 'weight',
    data: {
      measurement: { unit, value },
      temp_based_only: true,
      ...(unit === 'in' && { image: picture, description: 'Mesurez la partie la plus épaisse.' }),
    },
  }));

function Screen({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const [{ store }] = useState(() => startTestStore({ state: hubState }));
  return (
    <Provider store={store}>
      <View style={{ flex: 1, backgroundColor: colors.surfacePrimaryBackground }}>{children}</View>
    </Provider>
  );
}
const draw = (view: ReactNode) => <Screen>{view}</Screen>;

testGallery({
  name: 'preset-pickers',
  minTexts: 3,
  views: {
    probes: draw(
      <ThermometerDonenessSelection
        deviceId="hub"
        presetOptions={steakDonenesses}
        nodes={steakNodes}
        presetsSelectionState={{ howMany: 3, multiPresetResults: [] }}
        presetsSelectionActions={actions}
      />,
    ),
    doneness: draw(
      <DonenessSelection
        presetOptions={steakDonenesses}
        presetsDeviceType="toaf"
        onSelectPreset={doNothing}
      />,
    ),
    thickness: draw(
      <ProbeThicknessPicker presetOptions={measure('in', [1], [1.5], [2])} onSelectPreset={doNothing} />,
    ),
    weight: draw(
      <PresetsSlider
        presetOptions={measure('lb', [2, 3], [3, 4], [4, 5], [5, 6])}
        presetsDeviceType="toaf"
        onSelectPreset={doNothing}
      />,
    ),
    picture: draw(
      <PresetsSlider
        presetOptions={measure('in', [1], [1.5, 2], [2.5])}
        presetsDeviceType="toaf"
        onSelectPreset={doNothing}
      />,
    ),
  },
});

import { NavigationContainer } from '@react-navigation/native';
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { testGallery } from '@/testing/gallery';
import { awaitStillPage } from '@/testing/stillPage';
import { startTestStore } from '@/testing/testStore';
import { NAV_BAR_HEIGHT } from '@/ui/design/navBar/NavBar';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { CustomPresets } from '../custom/CustomPresets';
import { PresetSearchView } from '../search/PresetSearchView';
import { getNodes, hubState, steakNodes } from '../testing';
import { HowMany } from './HowMany';
import { PageLoader } from './PageLoader';
import { PresetsNavBar } from './PresetsNavBar';
import { SelectedNodesBreadcrumbs } from './SelectedNodesBreadcrumbs';

const doNothing = () => undefined;

function Screen({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const [{ store }] = useState(() =>
    startTestStore({
      state: { ...hubState, Calculator: { searchHistories: { 3: ['saumon', 'côtes levées'] } } },
    }),
  );
  return (
    <Provider store={store}>
      <NavigationContainer>
        <View style={{ flex: 1, backgroundColor: colors.surfacePrimaryBackground }}>{children}</View>
      </NavigationContainer>
    </Provider>
  );
}

const steak = getNodes(['root|beef', 'root|beef|steak']);

const Bar = ({ showResults }: { showResults: boolean }) => (
  <PresetsNavBar
    deviceId="hub"
    showSearch={false}
    showResults={showResults}
    selectedNodes={getNodes(['root|beef', 'root|beef|steak', 'root|beef|steak|Medium'])}
    presetsDeviceType="thermometer"
    multiPresetResults={[{ resultNode: steakNodes['root|beef|steak|Medium|results'] }]}
    openSearch={doNothing}
    onSelectedTagPress={doNothing}
  />
);

testGallery({
  name: 'presets-screen',
  minTexts: 1,
  async prepare() {
    await awaitStillPage();
    document.querySelector<HTMLElement>('[aria-expanded="false"]')?.click();
  },
  views: {
    howMany: (
      <Screen key="howMany">
        <SelectedNodesBreadcrumbs
          selectedNodes={steak}
          currentSection="Degré de cuisson"
          onTagPress={doNothing}
        />
        <HowMany deviceId="hub" howMany={2} presetPath="" setHowMany={doNothing} onNext={doNothing} />
      </Screen>
    ),
    bar: (
      <Screen key="bar">
        <Bar showResults={true} />
      </Screen>
    ),
    loader: (
      <Screen key="loader">
        <View style={{ flex: 1, paddingTop: NAV_BAR_HEIGHT }}>
          <PageLoader />
        </View>
        <Bar showResults={false} />
      </Screen>
    ),
    custom: (
      <Screen key="custom">
        <CustomPresets />
      </Screen>
    ),
    history: (
      <Screen key="history">
        <PresetSearchView
          deviceCategoryId="3"
          modelNumber=""
          onSearch={doNothing}
          closeSearch={doNothing}
          onResultPress={doNothing}
        />
      </Screen>
    ),
  },
});

/*
 * Shows the complete screen of a recipe in several situations, inside a real navigator. Each
 * `Player` builds a store from a reopened state and runs `documentSaga` in it, so the views
 * include what the saga does with that state. The recipes at the end combine cases that the
 * samples are not used for here.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { SCREENS } from '@/navigation/screens';
import { DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { documentSaga } from '../engine/documentSaga';
import { braisedBeef } from '../samples/braisedBeef';
import { salmon } from '../samples/salmon';
import { createReopenedState, type PlayingOptions } from '../testing';
import { GuidedCookingV2Screen } from './GuidedCookingV2Screen';

/**
 * Created once, outside the component. A new navigator on each render would be a new component
 * type, and React would mount the screen again and lose its state.
 */
const Stack = createNativeStackNavigator();

function Player(playing: PlayingOptions) {
  // Kept in state so that later renders use the same store and don't start the saga again.
  const [{ store }] = useState(() =>
    startTestStore({ state: createReopenedState(playing), families: [documentSaga] }),
  );
  // The navigation container is outermost, so that dialogs on the stage are within it as well.
  return (
    <NavigationContainer>
      <DialogStage store={store}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name={SCREENS.GUIDED_COOKING_V2}>
            {() => <GuidedCookingV2Screen route={{ params: { recipe: playing.recipe } }} />}
          </Stack.Screen>
        </Stack.Navigator>
      </DialogStage>
    </NavigationContainer>
  );
}

const probe = { instruction_type: 'INSERT_PROBE', parameters: { target_temp_f: 130 } };
const bake = {
  instruction_type: 'START_COOK',
  device_category: 'TV11',
  function_code: 'roast',
  appliance_code: 'tv11_smart_oven',
  parameters: { temperature_f: 400 },
};
/**
 * One step that has a long text, a tip, a probe to insert and an oven to start, so that all of
 * them have to fit on one page.
 */
const roast = {
  name: 'Roast Beef',
  'torvel:instructions': [
    {
      section: 'Roast',
      steps: [
        {
          text: 'Push the probe into the middle of the beef, and let the oven roast it until it is pink.',
          tips: ['The probe’s tip belongs into the thickest part.'],
          probe_instruction: probe,
          appliance_instruction: bake,
        },
      ],
    },
  ],
};

/**
 * There is no remaining time here, as the pan is still heating.
 */
const preheating = {
  operating_state: OPERATING_STATE.PREHEATING,
  cooking_method: COOKING_METHOD.SEAR_SAUTE,
};

testGallery({
  name: 'player',
  views: {
    tip: <Player key="tip" recipe={salmon} />,
    heating: <Player key="heating" recipe={salmon} step={3} appliance="oven" state="PREHEAT" />,
    coldPan: <Player key="coldPan" recipe={braisedBeef} step={3} appliance="cooker" cook={preheating} />,
    linked: <Player key="linked" recipe={braisedBeef} step={9} appliance="cooker" />,
    probe: <Player key="probe" recipe={roast} appliance="oven" />,
  },
});

/*
 * Renders the guided cooking page in a set of oven situations, from an unlinked oven to keeping
 * food warm, for a gallery of views. Each view describes its situation through baking options,
 * from which a test store gets its starting state. The page runs inside a real navigation stack
 * and a dialog stage, so it can use both as it would in the app.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useState } from 'react';
import { SCREENS } from '@/navigation/screens';
import { DialogStage } from '@/testing/DialogStage';
import { testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { GuidedCooking } from '../GuidedCooking';
import { type BakingOptions, cookieRecipe, createBakingState } from './testing';

const Stack = createNativeStackNavigator();

/** Renders the page without the app, which doesn't offer it in French. French texts need the most room. */
function Kitchen({ isJumpStart, ...baking }: BakingOptions & { isJumpStart?: boolean }) {
  // The initializer runs once per mount, so rerenders keep the same store. The different keys of
  // the views make React mount each one anew, with a store of its own.
  const [{ store }] = useState(() => startTestStore({ state: createBakingState(baking) }));
  // The number of completed steps is also the index of the next one, as steps count from zero:
  // after 4 completed steps the page opens at index 4.
  const params = { recipe: cookieRecipe, stepIndex: baking.done, jumpStart: isJumpStart };
  return (
    <NavigationContainer>
      <DialogStage store={store}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name={SCREENS.GUIDED_COOKING}>
            {() => <GuidedCooking route={{ params }} />}
          </Stack.Screen>
        </Stack.Navigator>
      </DialogStage>
    </NavigationContainer>
  );
}
/**
 * Has 290 of 360 seconds left when the module loads, so views rendered later show slightly less.
 * The cooling view pauses it and supplies a frozen remaining time of 120 seconds.
 */
const timer = { duration: 360_000, endTimestamp: Date.now() + 290_000 };

testGallery({
  name: 'ovenRecipe',
  views: {
    unlinked: <Kitchen key="unlinked" isLinked={false} />,
    jump: <Kitchen key="jump" done={1} isJumpStart={true} />,
    heating: <Kitchen key="heating" done={4} state="PREHEAT" percent={60} />,
    baking: <Kitchen key="baking" done={5} state="COOKING" timer={{ ...timer, smart: true }} />,
    disconnected: (
      <Kitchen
        key="disconnected"
        done={5}
        state="COOKING"
        timer={{ ...timer, smart: true }}
        isConnected={false}
      />
    ),
    cooling: (
      <Kitchen key="cooling" done={7} timer={{ ...timer, pause: true, frozenRemainingTime: 120_000 }} />
    ),
    unclear: <Kitchen key="unclear" done={5} isUnclear={true} />,
    end: <Kitchen key="end" done={8} />,
    warm: (
      <Kitchen
        key="warm"
        done={9}
        state="KEEP_WARM"
        cook={{
          state_remaining_time: 9000,
          settings: { cooking_methods: [{ cooking_method: 'METHOD_KEEP_WARM', cooking_time: 14_340 }] },
        }}
      />
    ),
  },
});

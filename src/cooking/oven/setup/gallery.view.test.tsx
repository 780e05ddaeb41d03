/*
 * Shows the dialogs of the oven's set-up and of probe detection as separate gallery views. Each
 * entry of `scenes` is a dialog that is already open, and `testGallery` receives it inside a
 * `ModalHost` of its own. Nothing is pressed, and the scenes keep no state.
 */
import { View } from 'react-native';
import { beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import { modalPortalComponents } from '@/app/dialogs/modalPortalComponents';
import { DevicesDetectedCard } from '@/cooking/oven/start/DevicesDetectedCard';
import { testGallery } from '@/testing/gallery';
import { ModalHost } from '@/ui/shared/modal/ModalHost';
import { CookingFunctionsModal } from './CookingFunctionsModal';
import { DeleteModal } from './DeleteModal';
import { getCombinableFunctions } from './dualCookEdits';
import { EditOptionsModal } from './EditOptionsModal';

// Sets the size before each test, so that the layout doesn't depend on what ran earlier.
beforeEach(() => page.viewport(360, 720));

const doNothing = () => undefined;
/**
 * Named like the props so that the scenes can pass them in shorthand.
 */
const onButtonPress = doNothing;
const onClose = doNothing;
/**
 * The scene with two probes lists this object twice, so both entries have the same address and
 * name.
 */
const probe = { address: 'p', name: 'Sonde du rôti de dinde' };

const scenes = {
  functions: (
    <CookingFunctionsModal
      isOpen={true}
      title="Ajouter une deuxième fonction"
      cookingFunctions={getCombinableFunctions({ hasProbe: false })}
      onClose={onClose}
      onFunctionPress={doNothing}
    />
  ),
  options: (
    <EditOptionsModal
      isOpen={true}
      onRemoveFunction={doNothing}
      onChangeFunction={doNothing}
      onChangeOrder={doNothing}
      onClose={onClose}
    />
  ),
  remove: <DeleteModal isOpen={true} cookingMethod="Friture à air" onClose={onClose} onConfirm={doNothing} />,
  oneProbe: <DevicesDetectedCard isOpen={true} devices={[probe]} {...{ onClose, onButtonPress }} />,
  probes: <DevicesDetectedCard isOpen={true} devices={[probe, probe]} {...{ onClose, onButtonPress }} />,
  linked: (
    <DevicesDetectedCard
      isOpen={true}
      showConnected={true}
      devices={[probe]}
      {...{ onClose, onButtonPress }}
    />
  ),
};

// The keys of `scenes` become the names of the views, so renaming a key renames its view.
testGallery({
  name: 'ovenSetup',
  views: Object.fromEntries(
    Object.entries(scenes).map(([name, scene]) => [
      name,
      <ModalHost key={name} components={modalPortalComponents}>
        <View style={{ flex: 1 }}>{scene}</View>
      </ModalHost>,
    ]),
  ),
  minTexts: 2,
});

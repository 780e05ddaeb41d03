import { type Ref, useImperativeHandle, useState } from 'react';
import type { CookingFunction } from '@/base/catalogue/cookingFunctions';
import type { CookingMethod } from '@/base/catalogue/ovenCodes';
import type {
  CookSettingsChange,
  OnSettingsChange,
  OvenCookProbe,
  OvenCookSettings,
} from '@/cooking/oven/settings/types';
import { useTranslation } from '@/i18n/useTranslation';
import { ListItem } from '@/ui/design/controls/ListItem';
import { CookingFunctionsModal } from './CookingFunctionsModal';
import { DeleteModal } from './DeleteModal';
import {
  addFunction,
  changeFunction,
  getCombinableFunctions,
  removeCookingFunction,
  swapCookingFunctions,
} from './dualCookEdits';
import { EditOptionsModal } from './EditOptionsModal';

type ModalName = 'addFunction' | 'changeFunction' | 'editOptions' | 'delete';

export interface EditDualCookHandle {
  /** Opens a dialog. `functionIndex` is the index of the cooking function that it changes. */
  openModal(name: ModalName, functionIndex?: number): void;
}

interface Props {
  /** All settings, including defaults. */
  cookSettings: OvenCookSettings;
  hasProbe: boolean;
  onSettingsChange: OnSettingsChange;
  ref?: Ref<EditDualCookHandle>;
}

/** Dialogs that add a second cooking function to a cook, or change, swap or remove one of two. */
export function EditDualCook({ cookSettings, hasProbe, onSettingsChange, ref }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const [open, setOpen] = useState<readonly ModalName[]>([]);
  const [selected, setSelected] = useState(0);
  // The dialog that was opened last, and the cooking method at that time. They are stored so that the dialog's text
  // doesn't change while it closes.
  const [subject, setSubject] = useState<{ name: ModalName; method?: CookingMethod }>();
  const { cooking_methods: methods, probe } = cookSettings;
  /**
   * Set while the probe's target is lower because a cooking function was removed. `chosen` holds the probe's earlier
   * settings, which apply again if the user adds a cooking function. They are dropped when the user sets another
   * target.
   */
  const [lowered, setLowered] = useState<{ chosen: OvenCookProbe; target: number }>();
  if (lowered && probe?.target_temp !== lowered.target) setLowered(undefined);

  function openModal(name: ModalName, functionIndex = selected) {
    setOpen((names) => [...names, name]);
    setSelected(functionIndex);
    setSubject({ name, method: methods[functionIndex]?.cooking_method });
  }
  const close = (...names: ModalName[]) => setOpen((last) => last.filter((name) => !names.includes(name)));
  useImperativeHandle(ref, () => ({ openModal }));

  /** Applies the change and closes the dialogs that led to it. */
  function finish(updates: CookSettingsChange['updates'], ...names: ModalName[]) {
    onSettingsChange({ updates });
    close(...names);
  }
  const isAdding = subject?.name === 'addFunction';
  function choose({ cooking_method }: CookingFunction) {
    if (isAdding) finish(addFunction(cookSettings, cooking_method, lowered?.chosen), 'addFunction');
    else finish(changeFunction(cookSettings, selected, cooking_method), 'changeFunction', 'editOptions');
  }
  function remove() {
    const updates = removeCookingFunction(cookSettings, selected, hasProbe);
    const target = updates.probe?.target_temp;
    if (probe && target) setLowered({ chosen: probe, target });
    finish(updates, 'delete', 'editOptions');
    setSelected(0);
  }

  return (
    <>
      {methods.length < 2 && (
        <ListItem
          title={t('addFunctionButton')}
          rightIcon={{ name: 'add', color: 'borderAccent' }}
          onPress={() => openModal('addFunction')}
        />
      )}
      <EditOptionsModal
        isOpen={open.includes('editOptions')}
        onRemoveFunction={() => openModal('delete')}
        onChangeFunction={() => openModal('changeFunction')}
        onChangeOrder={() => finish(swapCookingFunctions(cookSettings, hasProbe), 'editOptions')}
        onClose={() => close('editOptions')}
      />
      <CookingFunctionsModal
        isOpen={open.includes('addFunction') || open.includes('changeFunction')}
        title={t(isAdding ? 'addFunctionModalTitle' : 'changeFunctionModalTitle')}
        cookingFunctions={getCombinableFunctions({
          replaced: isAdding ? undefined : subject?.method,
          hasProbe,
        })}
        onClose={() => close('addFunction', 'changeFunction')}
        onFunctionPress={choose}
      />
      <DeleteModal
        isOpen={open.includes('delete')}
        cookingMethod={subject?.method ? t(`common:ovenMethod.${subject.method}`) : ''}
        onClose={() => close('delete')}
        onConfirm={remove}
      />
    </>
  );
}

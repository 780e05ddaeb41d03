import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import { View } from 'react-native';
import { DonenessCarousel } from '@/cooking/setup/DonenessCarousel';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import {
  UpdateTopLevelValueStatusEnum as Question,
  UpdateTopLevelKeys,
  type UpdateTopLevelValueStatus,
} from '@/state/guidedCooking/model';
import { donenessDrawerUpdateRequestSelector } from '@/state/guidedCooking/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { donenessDataSelector } from '../drawers/doneness';
import { useForegroundStep } from '../shared/useForegroundStep';

const NONE = -1;

export function DonenessDrawer() {
  const { recipeId } = useForegroundStep();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const question = useAppSelector(donenessDrawerUpdateRequestSelector);
  const levels = useAppSelector((state) => donenessDataSelector(state, { recipeId }));
  const data = useMemo(() => levels?.map((level, place) => ({ ...level, id: `${place}` })), [levels]);
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const [isOpen, setOpen] = useState(false);
  const [chosen, setChosen] = useState(NONE);

  const answer = (value: UpdateTopLevelValueStatus | number) =>
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.DonenessDrawerUpdateRequest, value });
  const open = useEffectEvent(() => {
    answer(Question.Acknowledged);
    setChosen(NONE);
    setOpen(true);
  });
  useEffect(() => {
    if (question === Question.Waiting) open();
  }, [question]);

  /** Cancels the question when the page closes, because the step waits for an answer. */
  const leave = useEffectEvent(() => {
    if (donenessDrawerUpdateRequestSelector(getStore().getState()) === Question.Acknowledged) {
      answer(Question.Canceled);
    }
  });
  useEffect(() => () => leave(), []);
  function close() {
    setOpen(false);
    if (question === Question.Acknowledged) answer(Question.Canceled);
  }
  function choose() {
    answer(chosen);
    setOpen(false);
  }
  return (
    <DeprecatedDrawer
      isOpen={isOpen}
      title="SELECT DONENESS"
      noScrollView={true}
      buttons={[{ text: 'Next', disabled: chosen === NONE, onPress: choose }]}
      onClosed={close}
    >
      {data && (
        <View role="radiogroup" aria-label="SELECT DONENESS">
          <DonenessCarousel
            data={data}
            tempUnit={tempUnit}
            firstItem={Math.max(
              0,
              data.findIndex((option) => option.is_chef_pick),
            )}
            chosenItem={chosen}
            onDonenessPress={({ id }) => setChosen(Number(id))}
          />
        </View>
      )}
    </DeprecatedDrawer>
  );
}

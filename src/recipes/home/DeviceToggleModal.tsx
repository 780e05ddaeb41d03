/*
 * Shows the selectable appliances as round radio buttons that slide in from the left one after the
 * other, and stores the one the user picks. A choice goes to the RecipesHome and Search slices at
 * once, but the dialog closes later: leave sets a state, an effect then runs the second animation,
 * and its completion calls the hide function. The close button takes the same way out without
 * storing anything.
 */
import type { ImageSource } from 'expo-image';
import { memo, useEffect, useState } from 'react';
import { Animated, Easing, Platform, ScrollView, useWindowDimensions, View } from 'react-native';
import { impactLight } from '@/platform/haptics';
import { useSliceActions } from '@/state/access/hooks';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { closeByUser } from '@/ui/design/controls/presses';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { listSelectableCategories, useDeviceToggleCategories } from './deviceCategories';

/** Lets the user choose the appliance whose recipes the Recipes tab shows. */
export const DeviceToggleModal = memo(function DeviceToggleModal() {
  const styles = useStyles();
  const hide = useDialogHide();
  const { currentDeviceCategoryId, deviceCategories } = useDeviceToggleCategories();
  const { setCurrentDeviceCategoryId } = useSliceActions('RecipesHome');
  const { resetFiltersForCategoryId } = useSliceActions('Search');
  const options = listSelectableCategories(deviceCategories);
  const { coverStyle, getOptionStyle, leave } = useEntrance(options.length, hide);

  // Stores the choice before the way out starts, so that RecipesHome can already reload behind the
  // closing dialog. Picking the current appliance again leaves the id as it is and causes no
  // reload there, but the search filters are still reset.
  function choose(categoryId: string) {
    impactLight();
    setCurrentDeviceCategoryId(categoryId);
    resetFiltersForCategoryId({ categoryId });
    leave();
  }
  return (
    <Animated.View style={[styles.cover, coverStyle]}>
      <NavBar
        title="Recipes for your appliance"
        leftComponent="closeButton"
        onBackButtonPress={leave}
        hasBorderBottom={false}
      />
      <ScrollView>
        <View role="radiogroup">
          {options.map(({ category_id, name = '', icon }, index) => (
            <Animated.View key={category_id} style={[styles.option, getOptionStyle(index)]}>
              <ToggleButton
                icon={{ uri: icon }}
                title={name}
                selected={category_id === currentDeviceCategoryId}
                onPress={() => choose(category_id)}
              />
            </Animated.View>
          ))}
        </View>
      </ScrollView>
    </Animated.View>
  );
});

/** Duration of one option's animation. The next option starts when it has ended. */
const MOTION_MS = 250;
/**
 * Number of steps on the way in, whatever the number of options: 5 steps of 250 ms take 1250 ms.
 * An option at index 5 would need a value above 5 to move, so this must be at least the number of
 * options. The way out uses the real count, so three options leave in 750 ms.
 */
const MOST_OPTIONS = 5;

/** Returns the styles that slide the options in, one after the other, and out again in the same order. */
function useEntrance(count: number, onClosed: () => void) {
  const isMotionReduced = useReduceMotion();
  const { width } = useWindowDimensions();
  const [motion] = useState(() => ({ coming: new Animated.Value(0), leaving: new Animated.Value(0) }));
  const [isLeaving, setLeaving] = useState(false);
  // Runs the way in after mounting and the way out once isLeaving is set. A new count or onClosed
  // restarts it as well, from the present value but with the full duration, so onClosed should
  // keep its identity between renders.
  useEffect(() => {
    const steps = isLeaving ? count : MOST_OPTIONS;
    const movement = Animated.timing(isLeaving ? motion.leaving : motion.coming, {
      toValue: steps,
      duration: isMotionReduced ? 0 : steps * MOTION_MS,
      easing: Easing.linear,
      useNativeDriver: Platform.OS !== 'web',
    });
    // A stopped animation calls this too, with finished false. Without the check, a restart or an
    // unmount during the way out would close the dialog.
    movement.start(({ finished }) => {
      if (finished && isLeaving) closeByUser(onClosed);
    });
    return () => movement.stop();
  }, [isLeaving, isMotionReduced, count, motion, onClosed]);

  // Maps one step of the running value to a style value and holds the ends outside that step. With
  // step 1 and the range -400 to 0, a value of 1.5 gives -200, and 0.3 still gives -400.
  const during = (value: Animated.Value, step: number, outputRange: number[]) =>
    value.interpolate({ inputRange: [step, step + 1], outputRange, extrapolate: 'clamp' });
  return {
    leave: () => setLeaving(true),
    coverStyle: {
      opacity: isLeaving ? during(motion.leaving, count - 1, [1, 0]) : during(motion.coming, 0, [0, 1]),
    },
    // Adds both offsets, so that an option which hasn't arrived when the user leaves stays off the
    // screen instead of jumping into view.
    getOptionStyle: (index: number) => ({
      transform: [
        {
          translateX: Animated.add(
            during(motion.coming, index, [-width, 0]),
            during(motion.leaving, index, [0, -width]),
          ),
        },
      ],
    }),
  };
}

interface ToggleButtonProps {
  icon: ImageSource;
  title: string;
  selected: boolean;
  onPress: () => void;
}

function ToggleButton({ icon, title, selected, onPress }: ToggleButtonProps) {
  const styles = useButtonStyles({ growth: useTextScale() });
  const color = selected ? 'primary' : 'text';
  return (
    <PressableOpacity
      role="radio"
      aria-checked={selected}
      onPress={onPress}
      activeOpacity={1}
      style={styles.button}
    >
      <StyledImage source={icon} color={color} resizeMode="contain" width={32} height={32} />
      <Typography variant="caption" color={color} textAlign="center">
        {title}
      </Typography>
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  cover: { flex: 1, backgroundColor: colors.surfacePrimaryOpacity90 },
  option: { alignItems: 'flex-start', marginTop: spacing.m, marginLeft: spacing.m },
}));

const useButtonStyles = makeStyles(({ colors, spacing }, { growth }: { growth: number }) => {
  // Limits the button's growth with large texts, because the icon keeps its size.
  const size = 120 * Math.min(growth, 1.5);
  // A growth of 1.2 gives a circle of 144, and a growth of 2 is cut to 1.5 and gives 180.
  return {
    button: {
      width: size,
      height: size,
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.xs,
      paddingHorizontal: 12,
      borderRadius: size / 2,
      backgroundColor: colors.bgContent,
    },
  };
});

import { StyleSheet, View } from 'react-native';
import { useAppSelector } from '@/state/access/hooks';
import { selectRecipe } from '@/state/guidedCookingV2/selectors';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** The upper half of a step's page. It shows the dish, since recipe documents have no pictures of their steps. */
export function TopContent() {
  const cover = useAppSelector((state) => selectRecipe(state)?.image[0]);
  return (
    <View style={useStyles().area}>
      {!!cover && <StyledImage source={cover} style={StyleSheet.absoluteFill} />}
    </View>
  );
}

const useStyles = makeStyles(({ colors }) => ({
  area: { height: '50%', backgroundColor: colors.surfaceSecondaryCard },
}));

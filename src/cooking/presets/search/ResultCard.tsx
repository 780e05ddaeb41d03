import { Fragment, memo } from 'react';
import { View } from 'react-native';
import { resizeIcon } from '@/cloud/graphql/media/images';
import { Icon } from '@/ui/design/controls/Icon';
import { useLines } from '@/ui/design/controls/useLines';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ListItemResults } from '@/ui/shared/results/ListItemResults';
import type { ResultPath } from './formatSearchResultPath';

const MATCH = '>';

interface Props {
  resultPath: ResultPath;
  /** Its address. */
  image: string;
  onPress: () => void;
}

/** A hit, with the way to it. What was searched for stands out. */
export const ResultCard = memo(function ResultCard({ resultPath, image, onPress }: Props) {
  const styles = useStyles();
  const lines = useLines();
  const names = resultPath.map((pieces, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a name is known by its place
    <Fragment key={place}>
      {place > 0 && <Icon name="forward" size={16} />}
      <Typography color="textSecondary" numberOfLines={lines(2)} style={styles.name}>
        {pieces.map((piece, index) =>
          piece.startsWith(MATCH) ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: so is a piece
            <Typography key={index} color="textPrimary">
              {piece.slice(MATCH.length)}
            </Typography>
          ) : (
            piece
          ),
        )}
      </Typography>
    </Fragment>
  ));
  return (
    <ListItemResults
      image={image && resizeIcon(image)}
      centerComponent={<View style={styles.path}>{names}</View>}
      onPress={onPress}
    />
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  path: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.xs },
  name: { flexShrink: 1 },
}));

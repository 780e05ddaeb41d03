import { Fragment, memo } from 'react';
import { View } from 'react-native';
import { resizeIcon } from '@/cloud/graphql/media/images';
import { Icon } from '@/ui/design/controls/Icon';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ListItemResults } from '@/ui/shared/results/ListItemResults';
import type { ResultPath } from './formatSearchResultPath';

const MATCH = '>';

interface Props {
  resultPath: ResultPath;
  /** Address of the picture. */
  image: string;
  onPress: () => void;
}

/** Shows a search result and the choices that lead to it. The text that was searched for is highlighted. */
export const ResultCard = memo(function ResultCard({ resultPath, image, onPress }: Props) {
  const styles = useStyles();
  const lines = useLineLimit();
  const names = resultPath.map((pieces, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: names are identified by their position
    <Fragment key={place}>
      {place > 0 && <Icon name="forward" size={16} />}
      <Typography color="textSecondary" numberOfLines={lines(2)} style={styles.name}>
        {pieces.map((piece, index) =>
          piece.startsWith(MATCH) ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a name are identified by their position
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

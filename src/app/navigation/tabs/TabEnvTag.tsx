import { memo } from 'react';
import { View } from 'react-native';
import { config } from '@/base/config';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/** Shows the build stage on the tab bar, to distinguish test builds from the released app. */
export const TabEnvTag = memo(function TabEnvTag() {
  const styles = useStyles();
  if (config.ENV === 'PROD') return null;
  return (
    <View style={styles.overlay} aria-hidden={true}>
      <Typography variant="caption2" color="textTertiary" style={styles.tag}>
        {config.ENV}
      </Typography>
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  overlay: { position: 'absolute', top: 0, left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  tag: {
    paddingHorizontal: spacing.xs,
    fontSize: 8,
    lineHeight: 10,
    backgroundColor: config.ENV === 'BETA' ? '#fae277' : '#f19b83',
  },
}));
